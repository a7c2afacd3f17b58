/*
 * Runs searches for printers of one link kind and keeps the latest outcome for the screen. A call
 * made during a search returns at once without starting another.
 */
import { useCallback, useRef, useState } from 'react';
import type { LinkKind } from '../../platform/printer/printerLinkTypes';
import { type FoundPrinter, findPrinters } from './scan';

export interface Scan {
  found: readonly FoundPrinter[];
  isRunning: boolean;
  error: Error | null;
  /** A quiet one that fails leaves everything as it is shown. */
  start: (options?: { quiet?: boolean }) => Promise<void>;
}

/** Looks for printers, one search at a time. */
export function useScan(kind: LinkKind): Scan {
  const [scan, setScan] = useState<Omit<Scan, 'start'>>({ found: [], isRunning: false, error: null });
  const isRunning = useRef(false);
  const start = useCallback(
    async ({ quiet = false } = {}) => {
      // A ref changes immediately, while state shows only at the next render, so two quick calls
      // can't both get past this.
      if (isRunning.current) return;
      isRunning.current = true;
      setScan((now) => ({ ...now, isRunning: true, error: quiet ? now.error : null }));
      try {
        setScan({ found: await findPrinters(kind), isRunning: false, error: null });
      } catch (error) {
        // Printers found earlier stay listed after a failure.
        setScan((now) => ({ ...now, isRunning: false, error: quiet ? now.error : (error as Error) }));
      } finally {
        isRunning.current = false;
      }
    },
    [kind],
  );
  return { ...scan, start };
}
