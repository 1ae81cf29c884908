/** Tables of a proposal are as wide as its page, and words that are too long for their cell break. */
export const TEXT_LOOK =
  '[&_table]:table [&_table]:w-full [&_table]:table-fixed [&_:is(td,th)]:wrap-anywhere [&_:is(td,th)]:min-w-0 [&_:is(td,th)]:hyphens-auto'
