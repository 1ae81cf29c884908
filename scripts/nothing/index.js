/**
 * Gives importers an empty object as default, and no named exports.
 */
export default {}
