/** Ends all of them. */
export const allOf = (ends: readonly (() => void)[]) => () => {
  for (const end of ends) end();
};
