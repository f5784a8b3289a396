import { useRef, useState } from 'react'
import ClearIcon from '~icons/ic/round-clear'
import SearchIcon from '~icons/ic/round-search'
import { arabicNamesOf } from '../../../core/houses/frenchNames.ts'
import { directionOfField } from '../../../core/tools/direction.ts'
import { foldText, searchWords } from '../../../core/tools/foldText.ts'
import { openSheet } from '../../navigation/openSheet.ts'
import { BottomSheet } from '../BottomSheet.tsx'
import { OptionRow } from './OptionRow.tsx'
import { SheetTitle } from './SheetTitle.tsx'
import styles from './WilayaPickerSheet.module.css'

interface Choice {
  options: readonly string[]
  current: string
  /** True if the option "الكل" is among them, which stands for all places. */
  includeAll: boolean
  accentColor: string
}

/** The regions that have each word of the search, in their Arabic name or in the French one. */
function searchRegions(options: readonly string[], query: string): readonly string[] {
  const words = searchWords(query)
  return options.filter((option) => {
    const name = foldText(option)
    return words.every((word) => name.includes(word) || arabicNamesOf(word).includes(name))
  })
}

/** Lets the user search for a region. Returns `undefined` when the sheet is closed without a choice. */
export function chooseWilaya(choice: Choice): Promise<string | undefined> {
  return openSheet<string>((close) => <WilayaPickerSheet {...choice} onSelected={close} />)
}

function WilayaPickerSheet(props: Choice & { onSelected: (wilaya: string) => void }) {
  const { options, current, includeAll, accentColor, onSelected } = props
  const [query, setQuery] = useState('')
  const field = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLDivElement>(null)
  const found = searchRegions(options, query)

  function search(text: string): void {
    setQuery(text)
    list.current?.scrollTo(0, 0)
  }

  const header = (
    <>
      <SheetTitle end={found.length < options.length && <span className={styles.count}>{found.length}</span>}>
        اختر الولاية
      </SheetTitle>
      <div className={styles.search}>
        <SearchIcon width={20} height={20} className={styles.searchIcon} />
        <input
          ref={field}
          value={query}
          dir={directionOfField(query)}
          placeholder="ابحث عن ولاية..."
          aria-label="ابحث عن ولاية..."
          enterKeyHint="search"
          onChange={({ target }) => search(target.value)}
        />
        {query && (
          <button
            type="button"
            className={styles.clear}
            aria-label="مسح"
            onClick={() => {
              search('')
              field.current?.focus()
            }}
          >
            <ClearIcon width={18} height={18} />
          </button>
        )}
      </div>
    </>
  )

  return (
    <BottomSheet accentColor={accentColor} header={header} bodyRef={list} isFull>
      {found.length === 0 && <p className={styles.empty}>لا توجد نتائج</p>}
      {found.map((option) => (
        <OptionRow
          key={option}
          label={option}
          isSelected={option === current}
          isAll={includeAll && option === 'الكل'}
          onTap={() => onSelected(option)}
        />
      ))}
    </BottomSheet>
  )
}
