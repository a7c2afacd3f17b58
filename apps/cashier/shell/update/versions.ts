/** A browser gets the newest program with each reload. */
export const versionGateApplies = (platform: string) => platform !== 'web';
