import { useEffect } from 'react';
import { itemIdOfCode } from '../../catalog/findScanned';
import { useCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { ScanCatcher } from '../../kit/scan/ScanCatcher';
import type { KeyScan } from '../../kit/scan/scanListeners';
import { useToast } from '../../kit/toast/useToast';
import { useTillKind } from '../../order/tillKind';
import { playScanCue } from '../../platform/media/scanCue';
import { useCurrentView } from '../../shell/currentView';
import { unsearch } from '../menu/sellFilter';
import { goOnAfterPay } from '../pay/goOnAfterPay';
import { getOpenSheet } from '../sheets';
import { useRing } from './useRing';

const WARM_MS = 300;

/** Whoever scans has one hand at the scanner and the eyes on the goods: a code sells, wherever the focus is. */
export function TillScanner() {
  const t = useT();
  const toast = useToast();
  const ring = useRing();
  const { scans } = useTillKind();
  const catalog = useCatalog();
  useEffect(() => {
    if (!scans) return;
    // The first scan finds the map of all codes ready.
    const timer = setTimeout(() => itemIdOfCode('-', catalog), WARM_MS);
    return () => clearTimeout(timer);
  }, [scans, catalog]);
  const isSelling = useCurrentView() === 'kasir';
  const onScan = async ({ code, wasTyped }: KeyScan) => {
    if (wasTyped) unsearch(code);
    // The next customer's goods come while the last one still gets the change.
    if (getOpenSheet() && !goOnAfterPay()) {
      playScanCue('warn');
      toast.show(t('shop.scanCovered'), { tone: 'warn' });
      return;
    }
    const rung = ring(code);
    const isTaken = 'isIn' in rung ? await rung.isIn : rung.kind === 'opened';
    playScanCue(isTaken ? 'hit' : 'warn');
  };
  return scans && isSelling ? <ScanCatcher onScan={(scan) => void onScan(scan)} /> : null;
}
