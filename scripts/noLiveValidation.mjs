// Stands in for the router's live validation, which no form of this client uses and every page would wait for.
export const client = {
  withSerializer() {},
  withXsrfCookieName() {},
  withXsrfHeaderName() {},
}

const missing = () => {
  throw new Error('Live validation is left out of the client: see scripts/noLiveValidation.mjs')
}

export { missing as createValidator, missing as resolveName, missing as toSimpleValidationErrors }
