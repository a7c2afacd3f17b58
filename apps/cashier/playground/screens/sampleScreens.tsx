/*
 * Puts together the list of sample screens, each a title and a function that draws it with the
 * given way to close. Nothing is drawn when the module loads: SampleList calls render for the one
 * that is shown. Titles serve there as keys and must differ, while crashes are kept by position.
 * Most callbacks are simply close, so that an answer given in a sample ends it and has no other
 * effect from here.
 */
import { useState } from 'react';
import { DisplayError } from '../../api/http/apiError';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Shift } from '../../api/shift/shifts';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { PaymentSheet } from '../../payment/PaymentSheet';
import { ForgetPrinterSheet } from '../../printer/panel/ForgetPrinterSheet';
import { ApprovalSummary } from '../../session/approval/ApprovalSummary';
import { LineCancelApprovalSheet } from '../../session/approval/LineCancelApprovalSheet';
import { ManagerPinSheet } from '../../session/approval/ManagerPinSheet';
import { OwnerCodeSheet } from '../../session/approval/owner/OwnerCodeSheet';
import { RetailPinGate } from '../../session/approval/RetailPinGate';
import type { ManagerChoice } from '../../session/approval/useManagers';
import { CrossUserDiscardSheet } from '../../session/CrossUserDiscardGuard';
import { SignOutAskSheet } from '../../session/gate/SignOutAskSheet';
import { SignOutBlockedSheet } from '../../session/gate/SignOutBlockedSheet';
import type { BlockedStep } from '../../session/gate/signOutBlocked';
import { PairingOfflinePanel } from '../../session/workplace/PairingOfflinePanel';
import { UnsupportedOutletScreen } from '../../shell/UnsupportedOutletScreen';
import { ForceUpdateScreen } from '../../shell/update/ForceUpdateScreen';
import { AutoClosedShiftPanel } from '../../shift/AutoClosedShiftPanel';
import { CancelOutSheet } from '../../shift/close/noncash/CancelOutSheet';
import { LatestSale, OldestBill } from './liveSamples';
import type { SampleScreen } from './sampleScreen';
import { subjectSamples } from './subjectSamples';
import { tradeSamples } from './tradeSamples';
import { unsentSamples } from './unsentSamples';

/**
 * For a button that neither leaves its sample nor changes its step.
 */
const nothing = () => {};

const managers: ManagerChoice[] = [
  { userId: 'maya', name: 'Maya Anggraini', role: 'Manajer' },
  { userId: 'hendra', name: 'Hendra Wijaya', role: 'Pemilik' },
];

/**
 * What the samples of ManagerPinSheet share. It is spread first, so that a prop written after it
 * wins. Accepting and cancelling both just close.
 */
const approval = (onCancel: () => void) => ({
  open: true,
  managers,
  outletId: '',
  onCancel,
  onAccepted: onCancel,
  // Refuses whatever PIN is typed: no approval comes of it, and the refusal can be looked at.
  exchange: async () => {
    throw new DisplayError('PIN manajer salah atau perannya tidak cukup.');
  },
});

/** What a shop meets rarely, for whoever has to see it: with made-up records, and in any language. */
export const sampleScreens: readonly SampleScreen[] = [
  { title: 'PIN manajer', render: (close) => <ManagerPinSheet {...approval(close)} /> },
  {
    title: 'PIN manajer: kembalikan uang',
    // Fills in the optional parts at once: reasons, summary and warning colours. The error is
    // handed in from the start, so nobody has to type wrong PINs until the lock is reached.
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
    // The empty list must stand after the spread, or the managers from approval would take its
    // place.
    render: (close) => <ManagerPinSheet {...approval(close)} managers={[]} />,
  },
  {
    title: 'PIN sendiri: batalkan item',
    // Here the cashier confirms with their own PIN, so there is an actor and the list of approvers
    // is empty. With orderItemId null it belongs to no stored order line.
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
    title: 'PIN manajer: diskon di atas batas',
    // Unlike ManagerPinSheet above, this gate is given no exchange, so the refusal in approval
    // doesn't reach it.
    render: (close) => (
      <RetailPinGate
        managers={managers}
        outletId=""
        title="Diskon 50%"
        subtitle="Di atas 20% perlu manajer"
        onCancel={close}
        onAccepted={close}
      />
    ),
  },
  {
    title: 'Kode pemilik: diskon di atas batas',
    // The numbers have to agree with the title: 60,000 off 240,000 is 25%, above the 20% named
    // below it.
    render: (close) => (
      <OwnerCodeSheet
        question={{
          title: 'Diskon 25%',
          subtitle: 'Di atas 20% perlu manajer',
          cartKey: 'sample',
          orderRef: 'Meja 4',
          amount: 60_000,
          base: 240_000,
          reason: 'Pelanggan tetap',
        }}
        tabs={null}
        onApproved={close}
        onCancel={close}
      />
    ),
  },
  {
    title: 'Pembayaran',
    // Paying is always refused with a message, so the sheet can be tried up to that point without
    // a sale coming of it.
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
    // A component of its own, because this sheet has steps and render can't hold state.
    render: (close) => <BlockedSignOut onClose={close} />,
  },
  {
    title: 'Keluar: yakin?',
    // Confirming only closes the sheet; nobody is signed out.
    render: (close) => (
      <SignOutAskSheet open busy={false} onCancel={close} onConfirm={close} onSwitchStaff={close} />
    ),
  },
  {
    title: 'Akun lain: data yang belum terkirim',
    // Discarding closes too: the four writes and the one booking are just numbers to be shown.
    render: (close) => (
      <CrossUserDiscardSheet open pending={4} bookings={1} onDiscard={close} onCancel={close} />
    ),
  },
  {
    title: 'Shift ditutup otomatis',
    render: (close) => (
      <ModalSheet onClose={close} title="Shift" width={520}>
        <AutoClosedShiftPanel onOpenNewShift={close} />
      </ModalSheet>
    ),
  },
  {
    title: 'Tutup shift: cara bayar tertukar',
    // The two differences must cancel out and match the amount: QRIS counted 189,000 against
    // 239,000 recorded is 50,000 short, and cash counted 289,000 against 239,000 is 50,000 over.
    // The shift has nothing but its outlet, read when the sample opens, and the cast hides that
    // from the compiler: a sheet that comes to read another field finds it undefined.
    render: (close) => (
      <CancelOutSheet
        pair={{
          over: { method: 'qris', recorded: 239_000, counted: 189_000, diff: -50_000, auto: false },
          under: { method: 'cash', recorded: 239_000, counted: 289_000, diff: 50_000, auto: false },
          amount: 50_000,
        }}
        shift={{ outlet_id: getTillOutlet()?.id ?? '' } as Shift}
        openedAt="2000-01-01T00:00:00Z"
        labelOf={(method) => (method === 'cash' ? 'Tunai' : 'QRIS')}
        onClose={close}
        onCorrected={close}
      />
    ),
  },
  {
    title: 'Hapus printer dapur',
    // Confirming forgets no printer, it only closes.
    render: (close) => (
      <ForgetPrinterSheet open name="Printer dapur" kitchen onConfirm={close} onCancel={close} />
    ),
  },
  ...unsentSamples,
  ...subjectSamples,
  ...tradeSamples,
  {
    title: 'Perangkat belum terhubung ke outlet',
    // The panel is no sheet by itself, so it is put into one, which also gives it a way to be
    // closed. The same holds for the two samples after it.
    render: (close) => (
      <ModalSheet onClose={close} title="Perangkat" width={520}>
        <PairingOfflinePanel reason={null} onRetry={close} onSignOut={close} />
      </ModalSheet>
    ),
  },
  {
    title: 'Outlet yang tidak didukung',
    render: (close) => (
      <ModalSheet onClose={close} title="Outlet" width={520}>
        <UnsupportedOutletScreen onSwitch={close} onSignOut={close} />
      </ModalSheet>
    ),
  },
  {
    title: 'Versi terlalu lama',
    // The version is only text for the screen; nothing is compared here, so it shows whatever
    // version the till has.
    render: (close) => (
      <ModalSheet onClose={close} title="Pembaruan" width={520}>
        <ForceUpdateScreen minVersion="9.0.0" onRetry={close} />
      </ModalSheet>
    ),
  },
];

/**
 * Lets the steps of a blocked sign-out be walked through with made-up counts. Asking to discard
 * the carts leads to confirmCarts and cancelling leads back to explain; every other answer closes
 * the sample, except syncing first, which leaves it as it stands.
 */
function BlockedSignOut({ onClose }: { onClose: () => void }) {
  const [step, setStep] = useState<BlockedStep>('explain');
  return (
    <SignOutBlockedSheet
      plan={{
        kind: 'blocked',
        unsent: 3,
        failed: [],
        unfinishedCarts: true,
        pendingBookings: 1,
        canDiscardFailed: false,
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
