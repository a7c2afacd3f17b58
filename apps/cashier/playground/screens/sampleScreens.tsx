import { type ReactNode, useState } from 'react';
import { DisplayError } from '../../api/http/apiError';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { PaymentSheet } from '../../payment/PaymentSheet';
import { ApprovalSummary } from '../../session/approval/ApprovalSummary';
import { LineCancelApprovalSheet } from '../../session/approval/LineCancelApprovalSheet';
import { ManagerPinSheet } from '../../session/approval/ManagerPinSheet';
import type { ManagerChoice } from '../../session/approval/useManagers';
import { CrossUserDiscardSheet } from '../../session/CrossUserDiscardGuard';
import { SignOutAskSheet } from '../../session/gate/SignOutAskSheet';
import { SignOutBlockedSheet } from '../../session/gate/SignOutBlockedSheet';
import type { BlockedStep } from '../../session/gate/signOutBlocked';
import { ForceUpdateScreen } from '../../shell/update/ForceUpdateScreen';
import { AutoClosedShiftPanel } from '../../shift/AutoClosedShiftPanel';
import { LatestSale, OldestBill } from './liveSamples';

export interface SampleScreen {
  title: string;
  /** Every way out of it leads to `close`. */
  render: (close: () => void) => ReactNode;
}

const nothing = () => {};

const managers: ManagerChoice[] = [
  { userId: 'maya', name: 'Maya Anggraini', role: 'Manajer' },
  { userId: 'hendra', name: 'Hendra Wijaya', role: 'Pemilik' },
];

const approval = (onCancel: () => void) => ({
  ...{ open: true, managers, outletId: '', onCancel, onAccepted: onCancel },
  exchange: async () => {
    throw new DisplayError('PIN manajer salah atau perannya tidak cukup.');
  },
});

/** What a shop meets rarely, for whoever has to see it: with made-up records, and in any language. */
export const sampleScreens: readonly SampleScreen[] = [
  { title: 'PIN manajer', render: (close) => <ManagerPinSheet {...approval(close)} /> },
  {
    title: 'PIN manajer: kembalikan uang',
    render: (close) => (
      <ManagerPinSheet
        {...approval(close)}
        danger
        icon={I.Shield}
        title="Kembalikan uang"
        subtitle="Bon 0142"
        confirmLabel="Kembalikan"
        reasonRequired
        reasonChips={[
          { id: 'wrong', label: 'Salah pesan' },
          { id: 'late', label: 'Terlalu lama' },
          { id: 'quality', label: 'Tidak sesuai' },
        ]}
        summary={
          <ApprovalSummary kicker="Uang kembali" amount="Rp 86.000" detail="Tunai, dari laci" tone="danger" />
        }
        initialError="Terlalu banyak percobaan PIN. Coba lagi dalam 5 menit."
      />
    ),
  },
  {
    title: 'PIN manajer: belum ada manajer',
    render: (close) => <ManagerPinSheet {...approval(close)} managers={[]} />,
  },
  {
    title: 'PIN sendiri: batalkan item',
    render: (close) => (
      <LineCancelApprovalSheet
        open
        kind="self_pin"
        capability="sales.line.cancel"
        itemName="Es Kopi Susu Aren"
        reason="Salah ketik"
        outletId=""
        orderItemId={null}
        actor={{ userId: 'rani', name: 'Rani Puspita' }}
        approvers={[]}
        line={{ usesKds: true, started: false }}
        onCancel={close}
        onApproved={close}
      />
    ),
  },
  {
    title: 'Pembayaran',
    render: (close) => (
      <PaymentSheet
        due={106_500}
        title="Meja 4"
        onPay={() => Promise.reject(new DisplayError('Ini hanya contoh.'))}
        onClose={close}
        onDone={close}
      />
    ),
  },
  { title: 'Refund penjualan terakhir', render: (close) => <LatestSale onClose={close} /> },
  { title: 'Pesanan yang belum dibayar', render: (close) => <OldestBill onClose={close} /> },
  {
    title: 'Keluar: masih ada yang tertahan',
    render: (close) => <BlockedSignOut onClose={close} />,
  },
  {
    title: 'Keluar: yakin?',
    render: (close) => (
      <SignOutAskSheet open busy={false} onCancel={close} onConfirm={close} onSwitchStaff={close} />
    ),
  },
  {
    title: 'Akun lain: data yang belum terkirim',
    render: (close) => (
      <CrossUserDiscardSheet open pending={4} bookings={1} onDiscard={close} onCancel={close} />
    ),
  },
  {
    title: 'Shift ditutup otomatis',
    render: (close) => (
      <ModalSheet open onClose={close} title="Shift" width={520}>
        <AutoClosedShiftPanel onOpenNewShift={close} />
      </ModalSheet>
    ),
  },
  {
    title: 'Versi terlalu lama',
    render: (close) => (
      <ModalSheet open onClose={close} title="Pembaruan" width={520}>
        <ForceUpdateScreen minVersion="9.0.0" onRetry={close} />
      </ModalSheet>
    ),
  },
];

function BlockedSignOut({ onClose }: { onClose: () => void }) {
  const [step, setStep] = useState<BlockedStep>('explain');
  return (
    <SignOutBlockedSheet
      plan={{
        ...{ kind: 'blocked', unsent: 3, failed: [], unfinishedCarts: true },
        ...{ pendingBookings: 1, canDiscardFailed: false },
      }}
      step={step}
      inTill
      busy={false}
      onSyncFirst={nothing}
      onBack={onClose}
      onDiscardFailed={onClose}
      onConfirmDiscard={onClose}
      onCancelDiscard={() => setStep('explain')}
      onLockPos={onClose}
      onDiscardCarts={() => setStep('confirmCarts')}
      onConfirmDiscardCarts={onClose}
    />
  );
}
