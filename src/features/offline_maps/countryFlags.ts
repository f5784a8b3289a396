/** The countries that maps are offered for, in the order in which they are chosen. */
export const countryFlags: Readonly<Record<string, string>> = {
  Algeria: '🇩🇿',
  France: '🇫🇷',
  Tunisia: '🇹🇳',
  Morocco: '🇲🇦',
  Libya: '🇱🇾',
  Egypt: '🇪🇬',
  'Saudi Arabia': '🇸🇦',
  Turkey: '🇹🇷',
  Other: '🌍',
}

export const isListedCountry = (country: string): boolean => Object.hasOwn(countryFlags, country)

export const flagOf = (country: string): string => (isListedCountry(country) && countryFlags[country]) || '🌍'
