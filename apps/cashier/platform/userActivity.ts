/** Android hands every touch to the program's own views, those of its sheets included. */
export const onUserActivity = (_listener: () => void) => () => {};
