/*
 * Hands the page's props to the shared entry form unchanged.
 */
import { EntryForm, type EntryFormProps } from '@/accounting/entries/EntryForm'

export default function AsientoCreate(props: EntryFormProps) {
  return <EntryForm {...props} />
}
