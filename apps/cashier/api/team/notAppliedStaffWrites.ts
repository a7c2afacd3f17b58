/** Changes of service staff that came too late: the server has a later one. Until the screen that made them asks. */
const notApplied = new Set<string>();

export const markStaffWriteNotApplied = (clientEventId: string) => {
  notApplied.add(clientEventId);
};
/** Says so once. */
export const takeStaffWriteNotApplied = (clientEventId: string): boolean => notApplied.delete(clientEventId);
