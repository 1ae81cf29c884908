/**
 * Defines the blank contact the form starts from and turns a filled-in one into the nested card
 * that is sent.
 */
export const EMPTY_CONTACT = { nombre: '', apellido: '', telefono: '', email: '', empresa: '', cargo: '' }
export type ContactEntry = typeof EMPTY_CONTACT & { id: number }

/** A contact in WhatsApp's own form. What is empty is left out. */
export function cardOf({ nombre, apellido, telefono, email, empresa, cargo }: typeof EMPTY_CONTACT) {
  // "+56 9 1234 5678" goes out as "56912345678". Trimming drops the trailing space of a missing
  // surname.
  return {
    name: {
      formatted_name: `${nombre} ${apellido}`.trim(),
      first_name: nombre,
      ...(apellido && { last_name: apellido }),
    },
    phones: [{ phone: telefono.replace(/\D/g, ''), type: 'CELL' }],
    ...(email && { emails: [{ email, type: 'WORK' }] }),
    ...((empresa || cargo) && {
      org: { ...(empresa && { company: empresa }), ...(cargo && { title: cargo }) },
    }),
  }
}
