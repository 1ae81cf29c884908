/*
 * Edits an entry; its id as key gives another entry a fresh form.
 */
import { EntryForm, type EntryFormProps } from '@/accounting/entries/EntryForm'

export default function AsientoEdit(props: EntryFormProps) {
  return <EntryForm key={props.asiento?.id} {...props} />
}
