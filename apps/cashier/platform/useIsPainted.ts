import { useEffect, useState } from 'react';
import { afterPaint } from './afterPaint';

/** False for the first picture of a component, which shows sooner without what nobody can want yet. */
export function useIsPainted(): boolean {
  const [isPainted, setPainted] = useState(false);
  useEffect(() => afterPaint(() => setPainted(true)), []);
  return isPainted;
}
