/**
 * Pairs an outlet with a function that turns a second into text.
 */
export interface SecondsProps {
  outletId: string;
  read: (nowSec: number) => string;
}
