/** A browser hears of orders only while its page is open. */
export const push = {
  isAvailable: () => false,
  token: async (_options: { askFirst: boolean }): Promise<string | null> => null,
};
