/** In ms. Nobody presses two keys in so short a time; hand scanners do. */
export const SCANNER_PACE = 50
