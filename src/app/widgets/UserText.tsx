import type { ComponentProps, ReactNode } from 'react'
import { directionOf } from '../../core/tools/direction.ts'
import styles from './UserText.module.css'

interface UserTextProps extends Pick<ComponentProps<'span'>, 'className' | 'aria-hidden'> {
  as?: 'span' | 'bdi' | 'strong' | 'b' | 'em' | 'p' | 'dd' | 'h1' | 'h2' | 'h3'
  text: string
  /** The text is cut off after so many lines. */
  lines?: number
  /** The text in a look of its own. */
  children?: ReactNode
}

/**
 * A text that a user wrote, such as a title or a name. French runs from left to right, but stands on the side of the
 * Arabic texts around it. Use this element wherever such a text may be cut off, or French would lose its beginning.
 */
export function UserText({ as: Tag = 'span', text, lines, className = '', children, ...rest }: UserTextProps) {
  return (
    <Tag
      {...rest}
      className={`${styles.text} ${lines ? styles.cut : ''} ${className}`}
      style={lines ? { '--lines': lines } : undefined}
      dir={directionOf(text)}
    >
      {children ?? (lines ? <UserLines text={text} /> : text)}
    </Tag>
  )
}

/** The same for a text of several lines, of which each has its own direction. */
export const UserLines = ({ text }: { text: string }) =>
  text.split('\n').map((line, position) => (
    // The break gives an empty line its height.
    // biome-ignore lint/suspicious/noArrayIndexKey: a line has nothing but its place
    <UserText key={position} className={styles.line} text={line}>{`${line}\n`}</UserText>
  ))
