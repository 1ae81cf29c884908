/** What the server says of the inbox besides its conversations. */
export type InboxRights = {
  /** Also the conversations that colleagues answer. */
  veTodos?: boolean
  puedeGestionarTags?: boolean
  puedeConfigurarWhatsapp?: boolean
}
