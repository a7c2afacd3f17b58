import { checkinNavShown, isWithinReach } from '@meradin/domain/outlet/serviceFeatures';
import { useMemo } from 'react';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useMemberSettings } from '../membership/members/useMemberSettings';
import type { ShellView, ShellViews } from '../shell/currentView';
import { useViewCounts } from '../shell/useViewCounts';
import { useReadsReports } from '../shift/readsReports';
import { tillViews } from './tillViews';
import { useIsOffered } from './useIsOffered';

/** Beside the reports, for whoever reads them while the gate is closed. */
const READ = ['dasbor', 'laporan', 'penjualan', 'riwayatShift', 'pengeluaran', 'stok', 'shift'];
const isRead = (key: string) => READ.includes(key) || key.startsWith('laporan-');
/** Leads back to the gate, which takes its place. */
const GATE: ShellView = { component: () => null };

/** What there is for whoever works the till: the others' views have no entry anywhere. */
export function useTillViews(): ShellViews {
  const isOffered = useIsOffered();
  const about = useViewCounts(tillViews, 'about');
  const open = useViewCounts(tillViews, 'open');
  const readsReports = useReadsReports();
  const outlet = useTillOutlet();
  const hasDoor =
    useMemberSettings(checkinNavShown(outlet) ? outlet?.id : undefined)?.checkin_enabled !== false;
  return useMemo(() => {
    const isLeftOpen = ({ module = [] }: ShellView) =>
      [module].flat().some((key) => isWithinReach(outlet, key));
    const views = Object.entries(tillViews).filter(
      ([key, view]) =>
        view &&
        about[key] !== 0 &&
        (hasDoor || key !== 'checkin') &&
        isOffered(open[key] || isLeftOpen(view) ? { ...view, module: undefined } : view),
    );
    if (!readsReports) return Object.fromEntries(views);
    return { kasir: GATE, ...Object.fromEntries(views.filter(([key]) => isRead(key))) };
  }, [isOffered, about, open, readsReports, hasDoor, outlet]);
}
