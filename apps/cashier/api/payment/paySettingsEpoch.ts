let epoch = 0;

/** Points and balances may follow new rules: copies that were read before don't count any more. */
export const markPaySettingsStale = () => {
  epoch += 1;
};
export const settingsEpoch = () => epoch;
