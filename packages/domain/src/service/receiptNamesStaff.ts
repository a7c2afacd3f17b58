/** One of several people is named, and whoever works alone only where guests come for them. */
export const receiptNamesStaff = (about: {
  /** Of the outlet's receipts. */
  isWanted: boolean;
  /** Of its type of business. */
  hasRole: boolean;
  isTeam: boolean;
}): boolean => about.isWanted && (about.isTeam || about.hasRole);
