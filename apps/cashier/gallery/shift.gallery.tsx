/*
 * Shows the screens a cashier can meet around opening a shift: opening one, finding another
 * person's still running, an old one left open, one closed automatically, and none at all. Sample
 * records are shared constants and the handlers do nothing, so each page stays in its state. The
 * first four sit inside the same gate frame; the last stands alone with the usual page margin.
 */
import type { ReactNode } from 'react';
import type { PriorClosedShift } from '../api/shift/shifts';
import { isPhoneNow } from '../platform/isPhoneNow';
import { AutoClosedShiftPanel } from '../shift/AutoClosedShiftPanel';
import { NoShiftPanel } from '../shift/NoShiftPanel';
import { OpenShiftCard } from '../shift/open/OpenShiftCard';
import { OpenShiftPhone } from '../shift/open/OpenShiftPhone';
import { RunningShiftForm } from '../shift/open/RunningShiftForm';
import { ShiftGateFrame } from '../shift/ShiftGateFrame';
import { StaleShiftPrompt } from '../shift/StaleShiftPrompt';
import type { GalleryPage } from './pages';

const nothing = () => {};
/**
 * Closed 36.000.000 ms, or ten hours, before the module loaded. The time does not move on while
 * the gallery stays open.
 */
const prior: PriorClosedShift = {
  shift_id: '',
  closed_at: new Date(Date.now() - 36_000_000).toISOString(),
  cashier_name: 'Dimas',
  closed_by_name: 'Dimas',
  auto_closed: false,
  opening_float: 300_000,
  counted_cash: 412_500,
  variance: 0,
  net_sales_pretax: 4_386_000,
};
/**
 * Shared by the phone and card forms. `as const` keeps 'counted' a literal type instead of
 * widening it to string.
 */
const form = {
  opener: 'Rani Puspita',
  prior,
  cashMode: 'counted',
  busy: false,
  error: null,
  onOpen: nothing,
} as const;

/**
 * Opened two and a half hours before loading; 42 sales totalling 1.386.000 average 33.000 each.
 */
const running = {
  shiftId: '',
  cashierName: 'Dimas Aryo',
  openedAt: new Date(Date.now() - 9_000_000).toISOString(),
  txCount: 42,
  salesTotal: 1_386_000,
  deviceCount: 1,
};
/**
 * Opened 24 hours before loading, so its start falls on an earlier day.
 */
const yesterday = {
  id: '',
  outlet_id: '',
  device_id: '',
  cashier_user_id: '',
  opening_float: 0,
  opened_at: new Date(Date.now() - 86_400_000).toISOString(),
};

const Framed = ({ children }: { children: ReactNode }) => (
  <ShiftGateFrame staffName="Rani Puspita" onLock={nothing}>
    {children}
  </ShiftGateFrame>
);

export const pages: GalleryPage[] = [
  {
    title: 'Buka shift',
    full: true,
    // Checks for a phone when the page renders, not when the module loads.
    render: () => (
      <Framed>{isPhoneNow() ? <OpenShiftPhone {...form} /> : <OpenShiftCard {...form} columns />}</Framed>
    ),
  },
  {
    title: 'Shift lain',
    full: true,
    render: () => (
      <Framed>
        <RunningShiftForm
          hasDrawers
          ownFloat={0}
          running={running}
          expectedCash={300_000}
          busy={null}
          error={null}
          onJoin={nothing}
          onTakeOver={nothing}
          onBack={nothing}
        />
      </Framed>
    ),
  },
  {
    title: 'Shift lama',
    full: true,
    render: () => (
      <Framed>
        <StaleShiftPrompt shift={yesterday} onContinue={nothing} onClose={nothing} />
      </Framed>
    ),
  },
  {
    title: 'Shift ditutup otomatis',
    full: true,
    render: () => (
      <Framed>
        <AutoClosedShiftPanel onOpenNewShift={nothing} />
      </Framed>
    ),
  },
  { title: 'Belum ada shift', render: () => <NoShiftPanel onStartShift={nothing} onOpenReports={nothing} /> },
];
