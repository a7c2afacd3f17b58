const SQLITE_FULL = 13;

export const isDiskFull = (error: unknown): boolean =>
  (error as { errcode?: number }).errcode === SQLITE_FULL;
