import { useEffect } from 'react';
import { watchOverduePrints } from './overduePrints';

/** Also while the till is locked: others go on sending. */
export function LatePrints() {
  useEffect(watchOverduePrints, []);
  return null;
}
