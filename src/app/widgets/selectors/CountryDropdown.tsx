import { countryProfiles } from '../../../core/houses/countryProfiles.ts'
import styles from './CountryDropdown.module.css'
import { Dropdown, type DropdownProps } from './Dropdown.tsx'

const countries = [...countryProfiles.keys()]

/** A menu for the country that a guest comes from. */
export function CountryDropdown(props: Omit<DropdownProps, 'options'>) {
  return <Dropdown {...props} options={countries} placeholder="اختر..." className={styles.country} />
}
