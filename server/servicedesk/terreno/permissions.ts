/** Follows the incidents that technicians have. */
export const FIELD = 'ver terreno'
