import look from '../../../app/theme/look.module.css'
import { LegendSwatch } from '../../../app/widgets/calendar/LegendSwatch.tsx'
import { UserText } from '../../../app/widgets/UserText.tsx'
import styles from './GroupLabel.module.css'
import type { GroupColors } from './groupColors.ts'
import type { MonthGroup } from './monthDays.ts'

/** A guest or a block in one line: the colour, the name and the days of the month. */
export const GroupLabel = ({ group, colors }: { group: MonthGroup; colors: GroupColors }) => (
  <span className={`${look.inked} ${styles.label}`} style={{ '--accent': colors.get(group.groupKey) }}>
    <LegendSwatch color="var(--accent)" opacity={1} />
    <UserText className={styles.name} text={group.name} />
    <span>({group.dateRange})</span>
  </span>
)
