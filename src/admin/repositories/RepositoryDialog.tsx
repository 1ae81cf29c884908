/*
 * Links a repository or edits an existing link in a dialog. The form holds text where the server's
 * data has lists, ids and nulls, so values are converted twice: when the form is filled and again
 * in `submit` just before sending. A finished write closes the dialog through `onClose`; there is
 * no separate success callback.
 */
import { MASK } from '@/admin/model/integrations'
import type { Choice, Repository } from '@/admin/repositories/GithubIntegraciones.screen'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Field, Input } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { SecretInput } from '@/ui/SecretInput'
import { SwitchField } from '@/ui/Switch'

/**
 * Without `repository` the dialog creates a link. The imported row types are type-only, which
 * keeps this module from importing the screen at run time although the screen imports this one.
 */
type RepositoryDialogProps = {
  repository?: Repository
  milestones: Choice[]
  people: Choice[]
  onClose: () => void
}

/**
 * Puts an empty choice first so that a default can be taken away again. Ids become strings to
 * match the form's values: id 5 is offered as '5', and '' stands for none.
 */
const options = (none: string, rows: Choice[]) => [
  { value: '', label: none },
  ...rows.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
]

/**
 * Splits the typed list, trims each part and drops the blank ones: `flatMap` flattens the empty
 * array put in place of ''. 'main, , dev,' gives `['main', 'dev']`, and an empty text gives `[]`.
 * Order and duplicates are kept.
 */
const branchesIn = (text: string) => text.split(',').flatMap(branch => branch.trim() || [])

export function RepositoryDialog({ repository, milestones, people, onClose }: RepositoryDialogProps) {
  // Branches are joined with ', ', which `branchesIn` can split again unchanged as long as no name
  // contains a comma. Null ids become '', the value of the empty choice. The token field starts
  // with whatever `token_acceso` the row carries, and a non-empty one also makes `SecretInput`
  // receive `MASK` as its stored value.
  const form = useWriteForm(
    () => ({
      repositorio: repository?.repositorio ?? '',
      token_acceso: repository?.token_acceso ?? '',
      branch_filter: repository?.branch_filter?.join(', ') ?? '',
      hito_default_id: String(repository?.hito_default_id ?? ''),
      usuario_default_id: String(repository?.usuario_default_id ?? ''),
      activo: repository?.activo ?? true,
    }),
    { of: repository?.id ?? 'new', isEdit: repository !== undefined },
  )
  const { fields, errors, change, send, busy } = form
  const submit = async () => {
    // Passed to `send` as a function and works on its argument, not on `fields`. Blank defaults
    // turn into null, while a chosen id stays text, so '5' is sent as '5'.
    const data = (typed: typeof fields) => {
      // Parsed once, because both the test for emptiness and the value need it. An input of just
      // commas and spaces yields no branches and is sent as null, the same as an empty one, which
      // means following all branches.
      const branches = branchesIn(typed.branch_filter)
      return {
        ...typed,
        hito_default_id: typed.hito_default_id || null,
        usuario_default_id: typed.usuario_default_id || null,
        branch_filter: branches.length ? branches : null,
      }
    }
    const outcome = repository
      ? await send('PUT', route('admin.github-integraciones.update', repository.id), {
          data,
          success: 'Integración actualizada',
        })
      : await send('POST', route('admin.github-integraciones.store'), { data, success: 'Integración creada' })
    // Otherwise the dialog stays open with the typed values, and the fields can show their errors.
    if (isDone(outcome)) onClose()
  }
  return (
    <FormDialog
      form={form}
      open
      onClose={onClose}
      title={repository ? 'Editar Integración' : 'Nueva Integración'}
      submitText={repository ? 'Guardar' : 'Crear'}
      busy={busy}
      checksItself
      onSubmit={() => void submit()}
    >
      <Field label="Repositorio" required error={errors.repositorio}>
        <Input
          placeholder="dueño/nombre"
          value={fields.repositorio}
          onChange={event => change({ repositorio: event.target.value })}
        />
      </Field>
      <Field
        label="Token de acceso"
        error={errors.token_acceso}
        hint="Solo hace falta en repositorios privados."
      >
        <SecretInput
          value={fields.token_acceso}
          stored={repository?.token_acceso ? MASK : false}
          onValueChange={token_acceso => change({ token_acceso })}
        />
      </Field>
      <Field label="Ramas" error={errors.branch_filter} hint="Separadas por comas. Vacío sigue todas.">
        <Input
          placeholder="main, release/*"
          value={fields.branch_filter}
          onChange={event => change({ branch_filter: event.target.value })}
        />
      </Field>
      <Field label="Hito por defecto" error={errors.hito_default_id}>
        <SearchableSelect
          value={fields.hito_default_id}
          options={options('Ninguno', milestones)}
          onValueChange={hito_default_id => change({ hito_default_id })}
        />
      </Field>
      <Field label="Usuario por defecto" error={errors.usuario_default_id}>
        <SearchableSelect
          value={fields.usuario_default_id}
          options={options('Ninguno', people)}
          onValueChange={usuario_default_id => change({ usuario_default_id })}
        />
      </Field>
      <SwitchField
        label="Integración activa"
        checked={fields.activo}
        onCheckedChange={activo => change({ activo })}
      />
    </FormDialog>
  )
}
