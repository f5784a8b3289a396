import { FormTextField, type FormTextFieldProps } from './FormTextField.tsx'

interface NumberFieldProps<Name extends string> extends Omit<FormTextFieldProps<Name>, 'keyboard' | 'lines'> {
  /** A part of a metre or of a share counts too. */
  hasFraction?: boolean
}

const digitsIn = (text = '') => text.match(/\p{Nd}/gu)?.length ?? 0

/** A number of a form. The backend's counts hold nine digits, and what stands between them doesn't count. */
export const NumberField = <Name extends string>(props: NumberFieldProps<Name>) => {
  const { hasFraction = false, longest = 9, change, ...field } = props
  return (
    <FormTextField
      {...field}
      keyboard={hasFraction ? 'decimal' : 'number'}
      change={(fields) => {
        if (digitsIn(fields[field.name]) <= longest) change(fields)
      }}
    />
  )
}
