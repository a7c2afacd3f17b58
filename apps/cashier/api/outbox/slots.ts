/**
 * What higher floors do for the outbox. They put their functions here at start-up; until then nothing happens.
 */
export const slots = {
  /** The kitchen forgets these rounds: their entries are gone. */
  deletePrintStates: async (_clientEventIds: readonly string[]): Promise<void> => {},
};
