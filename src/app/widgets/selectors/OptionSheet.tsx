import { openSheet } from '../../navigation/openSheet.ts'
import { BottomSheet } from '../BottomSheet.tsx'
import { OptionRow } from './OptionRow.tsx'
import styles from './OptionSheet.module.css'
import { SheetTitle } from './SheetTitle.tsx'

interface Choice {
  /** The name of the choice, such as "البلد". */
  title: string
  /** "الكل" among them is the option that chooses nothing in particular. */
  options: readonly string[]
  current: string
  accentColor: string
}

/** Lets the user choose one of several texts. Returns `undefined` when the sheet is closed without a choice. */
export function chooseOption(choice: Choice): Promise<string | undefined> {
  return openSheet<string>((close) => <OptionSheet {...choice} onSelected={close} />)
}

function OptionSheet({
  title,
  options,
  current,
  accentColor,
  onSelected,
}: Choice & { onSelected: (option: string) => void }) {
  return (
    <BottomSheet accentColor={accentColor} header={<SheetTitle>{`اختر ${title}`}</SheetTitle>}>
      <div className={styles.options}>
        {options.map((option) => (
          <OptionRow
            key={option}
            label={option}
            isSelected={option === current}
            isAll={option === 'الكل'}
            onTap={() => onSelected(option)}
          />
        ))}
      </div>
    </BottomSheet>
  )
}
