/*
 * Builds the bytes of three ESC/POS slips, for a member's card, a check-in and a used session, and
 * puts them in the print queue. Each exported print function renders its slip and passes it to the
 * private print, which turns the queue's two callbacks into one promise. Every slip starts with
 * init and ends with a feed and a cut, so it doesn't lean on the bold or alignment that an earlier
 * job left behind.
 */
import {
  alignCenter,
  alignLeft,
  bold,
  concat,
  cutPaper,
  init,
  lineFeed,
  qrCode,
  separatorLine,
  text,
  wrapText,
} from '../../printer/escpos';
import type { PrintJobKind } from '../../printer/printJob';
import { enqueuePrint } from '../../printer/queue';
import { receiptDay } from './receiptRows';

/**
 * An optional field that is missing or empty leaves its line out. The member number goes on paper
 * twice, as text and as the content of the QR code.
 */
export interface MemberCard {
  tenantName: string;
  outletName?: string;
  memberName: string;
  memberNo: string;
  planName?: string;
  endsOn?: string;
}

/**
 * Gives one chunk for each wrapped line, each with its own line feed, which is why callers spread
 * the result into concat.
 */
const wrapped = (typed: string) => wrapText(typed).map((line) => text(`${line}\n`));

/** With a code that the door scans. */
export const renderMemberCard = (card: MemberCard): Uint8Array =>
  concat(
    ...[init(), alignCenter(), bold(true), ...wrapped(card.tenantName.toUpperCase()), bold(false)],
    ...(card.outletName ? wrapped(card.outletName) : []),
    ...[text(separatorLine()), bold(true), text('KARTU MEMBER\n'), ...wrapped(card.memberName), bold(false)],
    ...[...wrapped(`No. ${card.memberNo}`), lineFeed(), qrCode(card.memberNo, 6), lineFeed()],
    ...(card.planName ? wrapped(card.planName) : []),
    ...(card.endsOn ? wrapped(`Berlaku s/d ${receiptDay(card.endsOn)}`) : []),
    ...[text(separatorLine()), ...wrapped('Tunjukkan kartu ini saat check-in.')],
    ...[alignLeft(), lineFeed(3), cutPaper()],
  );

/**
 * The time is printed as given, so whoever calls formats it.
 */
export interface CheckinSlip {
  tenantName: string;
  memberName: string;
  memberNo?: string;
  atLabel: string;
}

export const renderCheckinSlip = (slip: CheckinSlip): Uint8Array =>
  concat(
    ...[init(), alignCenter(), bold(true), ...wrapped(slip.tenantName.toUpperCase()), text('CHECK-IN\n')],
    ...[bold(false), ...wrapped(slip.memberName), ...(slip.memberNo ? wrapped(slip.memberNo) : [])],
    ...[...wrapped(slip.atLabel), alignLeft(), lineFeed(3), cutPaper()],
  );

/**
 * Nothing is counted here: a sessionsLeft of 3 prints as "sisa 3".
 */
export interface SessionSlip {
  tenantName: string;
  memberName: string;
  packageName: string;
  sessionsLeft: number;
  className: string;
  atLabel: string;
}

/** So that nobody wonders later where their sessions have gone. */
export const renderSessionSlip = (slip: SessionSlip): Uint8Array =>
  concat(
    ...[init(), alignCenter(), bold(true), ...wrapped(slip.tenantName.toUpperCase()), bold(false)],
    ...[text(separatorLine()), bold(true), text('Sesi paket dipakai\n'), bold(false)],
    ...[...wrapped(slip.memberName), ...wrapped(slip.packageName)],
    ...[bold(true), ...wrapped(`sisa ${slip.sessionsLeft}`), bold(false), text(separatorLine())],
    ...[...wrapped(slip.className), ...wrapped(slip.atLabel), alignLeft(), lineFeed(3), cutPaper()],
  );

/**
 * A job that fails resolves to 'failed' and doesn't reject, so printCards can drop the promise.
 * Slips that name no kind are queued as receipts.
 */
const print = (
  label: string,
  payload: Uint8Array,
  orderKey: string,
  kind: PrintJobKind = 'receipt',
): Promise<'done' | 'failed'> =>
  new Promise((resolve) => {
    enqueuePrint({
      kind,
      label,
      payload,
      orderKey,
      onDone: () => resolve('done'),
      onFailed: () => resolve('failed'),
    });
  });

export const printMemberCard = (card: MemberCard, key: string) =>
  print('KARTU MEMBER', renderMemberCard(card), key, 'member_card');
export const printCheckinSlip = (slip: CheckinSlip, key: string) =>
  print('CHECK-IN', renderCheckinSlip(slip), key);
export const printSessionSlip = (slip: SessionSlip, key: string) =>
  print('SESI PAKET', renderSessionSlip(slip), key);
