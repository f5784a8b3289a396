import { expect, test } from 'vitest'
import { foldText, searchWords } from '../tools/foldText.ts'
import { countryProfileFor } from './countryProfiles.ts'
import { arabicNamesOf } from './frenchNames.ts'

const { regions } = countryProfileFor('الجزائر')
const found = (typed: string) =>
  regions.filter((region) => searchWords(typed).every((word) => arabicNamesOf(word).includes(foldText(region))))

test.each([
  ['Béjaïa', 'بجاية'],
  ['bej', 'بجاية'],
  ['TIPASA', 'تيبازة'],
  ['Alger', 'الجزائر'],
  ['Tizi-Ouzou', 'تيزي وزو'],
  ['tiziouzou', 'تيزي وزو'],
  ['Sidi Bel Abbès', 'سيدي بلعباس'],
  ['Sidi Belabbes', 'سيدي بلعباس'],
  ["M'sila", 'المسيلة'],
  ['Msila', 'المسيلة'],
  ['Bejaya', 'بجاية'],
  ['Jelfa', 'الجلفة'],
  ['Gardaia', 'غرداية'],
  ['Mostaghanem', 'مستغانم'],
  ['Wargla', 'ورقلة'],
  ['Tamanraset', 'تمنراست'],
  ['العاصمة', 'الجزائر'],
])('%s is the wilaya %s', (typed, wilaya) => {
  expect(found(typed)).toEqual([wilaya])
})

test('every wilaya can be found by a French name', () => {
  const named = 'abcdefghijklmnopqrstuvwxyz'.split('').flatMap(arabicNamesOf)
  expect(regions.filter((region) => !named.includes(foldText(region)))).toEqual([])
})
