/** A sync that failed leaves the view as it is, and its failure reaches the caller. */
export const syncThenReload = (sync: () => Promise<unknown>, reload: () => unknown) => async () => {
  await sync();
  reload();
};
