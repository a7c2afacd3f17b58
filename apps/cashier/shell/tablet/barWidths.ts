import type { Translate } from '../../i18n/translate';
import { type SyncPillView, syncView } from '../sync/syncView';
import {
  CHIP_CAPTION_PX,
  CHIP_CHEVRON,
  CHIP_CLOSE,
  CHIP_ICON,
  CHIP_PAD,
  CHIP_TEXT_PX,
  CTRL,
  GAP,
  INBOX_W,
  LANG_W,
  POLLING_W,
  PROFILE_METRICS,
  RENTAL_ALERT_W,
  SYNC_PILL_METRICS,
  textEm,
} from './barMetrics';

export interface ChipSpec {
  text: string;
  /** A smaller second text. */
  caption?: string;
  /** The most that the text may take. */
  capText?: number;
  icon?: boolean;
  chevron?: boolean;
  close?: boolean;
}

const textWidth = (text: string, size: number, fontScale: number) =>
  Math.ceil(textEm(text) * size * fontScale);

export function estimateChipWidth(chip: ChipSpec, fontScale = 1): number {
  const text = textWidth(chip.text, CHIP_TEXT_PX, fontScale);
  const caption = textWidth(chip.caption ?? '', CHIP_CAPTION_PX, fontScale);
  const widest = Math.min(Math.max(text, caption), chip.capText ?? Number.POSITIVE_INFINITY);
  const rest =
    (chip.icon ? CHIP_ICON : 0) + (chip.chevron ? CHIP_CHEVRON : 0) + (chip.close ? CHIP_CLOSE : 0);
  return Math.max(CTRL, widest + CHIP_PAD + rest);
}

export function syncPillWidth(text: string, fontScale = 1): number {
  const { padX, border, icon, gap, fontSize, textMax } = SYNC_PILL_METRICS;
  const base = 2 * padX + 2 * border + icon;
  return Math.max(CTRL, text ? base + gap + Math.min(textMax, textWidth(text, fontSize, fontScale)) : base);
}

export const syncWidthEstimate = (view: SyncPillView, t: Translate, fontScale: number) => ({
  full: syncPillWidth(t(view.labelKey, view.labelVars), fontScale),
  compact: syncPillWidth('', fontScale),
});

const SYNC_PHASES = ['syncing', 'ok', 'err'] as const;

/** Room for what a press on the pill will make of it, so that the bar doesn't jump meanwhile. */
export function syncReserveEstimate(view: SyncPillView, t: Translate, fontScale: number) {
  const calm = { quarantined: 0, pending: 0, offline: false, serverDown: false };
  const ahead = view.action === 'sync' ? SYNC_PHASES.map((phase) => syncView({ ...calm, phase })) : [];
  const widths = [view, ...ahead].map((each) => syncWidthEstimate(each, t, fontScale));
  return {
    full: Math.max(...widths.map(({ full }) => full)),
    compact: Math.max(...widths.map(({ compact }) => compact)),
  };
}

/** What hiding the name beside the face saves. */
export function profileNameWidth(name: string, role: string, fontScale: number): number {
  const { nameFontSize, roleFontSize, nameMax, gap } = PROFILE_METRICS;
  const widest = Math.max(textWidth(name, nameFontSize, fontScale), textWidth(role, roleFontSize, fontScale));
  return Math.min(nameMax, widest) + gap;
}

/** The chips of the order, which only the till knows. Widths are those at the usual text size. */
export interface OrderEstimate {
  orderChips: number;
  /** The least to which they shrink by themselves. */
  orderMin?: number;
  customerEmpty: boolean;
  /** What showing the order types as icons saves. */
  orderTypeExtra?: number;
}

export interface BarPartsInput {
  fontScale?: number;
  view: SyncPillView;
  t: Translate;
  langInBar?: boolean;
  polling: boolean;
  rentalAlert: boolean;
  attentionLabel?: string;
  orderEstimate: OrderEstimate;
  hasInbox: boolean;
  /** An empty text: the inbox is always just its icon. */
  inboxLabel?: string;
  profileName: string;
  profileRole: string;
}

export type BarParts = ReturnType<typeof shellBarParts>;

export function shellBarParts(input: BarPartsInput) {
  const { fontScale = 1, attentionLabel, inboxLabel, orderEstimate } = input;
  const sync = syncReserveEstimate(input.view, input.t, fontScale);
  const scaled = (width: number) => Math.ceil(width * fontScale);
  const extras = [
    input.langInBar !== false && LANG_W,
    input.polling && POLLING_W,
    input.rentalAlert && RENTAL_ALERT_W,
    attentionLabel && estimateChipWidth({ text: attentionLabel }, fontScale),
  ].filter((width) => typeof width === 'number');
  return {
    // The first control is air: order and status must not run into each other.
    fixed: CTRL + 1 + sync.full + extras.reduce((sum, width) => sum + width + GAP, 0) + 3 * GAP,
    orderChips: scaled(orderEstimate.orderChips),
    orderMin: orderEstimate.orderMin === undefined ? undefined : scaled(orderEstimate.orderMin),
    orderTypeExtra: scaled(orderEstimate.orderTypeExtra ?? 0),
    customerEmpty: orderEstimate.customerEmpty,
    hasInbox: input.hasInbox,
    inboxFull:
      inboxLabel === ''
        ? CTRL
        : Math.max(INBOX_W, inboxLabel ? estimateChipWidth({ text: inboxLabel, icon: true }, fontScale) : 0),
    userNameWidth: profileNameWidth(input.profileName, input.profileRole, fontScale),
    syncExtra: sync.full - sync.compact,
    pollingExtra: input.polling ? POLLING_W - CTRL : 0,
  };
}
