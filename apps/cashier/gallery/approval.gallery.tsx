/*
 * Shows the manager approval sheets in several states: plain, for a refund, with nobody to
 * approve, and with the person's own PIN. The manager sheets share one set of props that each page
 * spreads and then overrides, while the own-PIN sheet is a different component with props of its
 * own.
 */
import { DisplayError } from '../api/http/apiError';
import { I } from '../kit/icons/I';
import { ApprovalSummary } from '../session/approval/ApprovalSummary';
import { LineCancelApprovalSheet } from '../session/approval/LineCancelApprovalSheet';
import { ManagerPinSheet } from '../session/approval/ManagerPinSheet';
import type { ManagerChoice } from '../session/approval/useManagers';
import type { GalleryPage } from './pages';

const managers: ManagerChoice[] = [
  { userId: 'maya', name: 'Maya Anggraini', role: 'Manajer' },
  { userId: 'hendra', name: 'Hendra Wijaya', role: 'Pemilik' },
];
/**
 * Spread this first: props written after it win, which is how the "nobody" page swaps the managers
 * for an empty list.
 */
const sheet = {
  open: true,
  managers,
  outletId: '',
  onCancel: () => {},
  onAccepted: () => {},
  // Never resolves, whatever PIN is entered, so the page can show a refusal without a server.
  exchange: async () => {
    throw new DisplayError('PIN manajer salah atau perannya tidak cukup.');
  },
};

export const pages: GalleryPage[] = [
  { title: 'Approval', full: true, render: () => <ManagerPinSheet {...sheet} /> },
  {
    title: 'Approval: refund',
    full: true,
    // Fills the optional parts all at once: reason chips, summary, danger look and an error that
    // is there from the start, so no failed attempt is needed to see it.
    render: () => (
      <ManagerPinSheet
        {...sheet}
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
  { title: 'Approval: nobody', full: true, render: () => <ManagerPinSheet {...sheet} managers={[]} /> },
  {
    title: 'Approval: own PIN',
    full: true,
    // Here the actor confirms with their own PIN, so the list of approvers is empty and the person
    // is passed as actor.
    render: () => (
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
        onCancel={() => {}}
        onApproved={() => {}}
      />
    ),
  },
];
