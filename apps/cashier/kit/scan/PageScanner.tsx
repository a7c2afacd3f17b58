import { useT } from '../../i18n/I18nProvider';
import { useNoModalAbove } from '../modal/appModalStack';
import { useToast } from '../toast/useToast';
import { ScanCatcher } from './ScanCatcher';
import type { KeyScan } from './scanListeners';

/** Hears a connected scanner for a page: what lies under an open sheet isn't changed by it, and says so. */
export function PageScanner({ onScan }: { onScan: (scan: KeyScan) => void }) {
  const t = useT();
  const toast = useToast();
  const isFree = useNoModalAbove();
  return (
    <ScanCatcher
      onScan={(scan) => (isFree ? onScan(scan) : toast.show(t('shop.scanCovered'), { tone: 'warn' }))}
    />
  );
}
