import { FormTextField, type FormTextFieldProps } from './FormTextField.tsx'

interface NumberFieldProps<Name extends string> extends Omit<FormTextFieldProps<Name>, 'keyboard' | 'lines'> {
  /** A part of a metre or of a share counts too. */
  hasFraction?: boolean
}

/** A number of a form. The backend's counts hold nine digits. */
export const NumberField = <Name extends string>({ hasFraction = false, ...field }: NumberFieldProps<Name>) => (
  <FormTextField longest={9} keyboard={hasFraction ? 'decimal' : 'number'} {...field} />
)
