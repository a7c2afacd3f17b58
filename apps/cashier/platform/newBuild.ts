/** Only browsers get a newer program from the server. Elsewhere the store brings it. */
export const onNewBuild =
  (_found: () => void): (() => void) =>
  () => {};

export const openNewBuild = (): void => {};
