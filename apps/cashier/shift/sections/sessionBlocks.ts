/*
 * Turns four optional summaries of a shift into titled blocks of label and value rows. Each
 * summary has its own builder, which gives no rows where the summary is missing, and
 * `sessionBlocks` drops the blocks that stay empty. Row labels are translated by then, but a title
 * is still a key: `sessionSlipLines` translates it when it joins the blocks into slip text.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { XReport, ZReportSummary } from '../../api/shift/shiftReports';
import type { Translate } from '../../i18n/translate';
import { rowLine } from '../../printer/escpos';
import type { SectionPrint } from './sectionPrint';

/**
 * `net_sales_pretax` gets no block of its own; `packRows` needs it to work out the revenue.
 */
type Shift = Pick<
  XReport,
  'paket_summary' | 'member_summary' | 'kelas_summary' | 'preorder_deposits' | 'net_sales_pretax'
>;
type Row = [label: string, value: string];

export interface SessionBlock {
  /** The key of its heading. */
  title: string;
  rows: Row[];
}

/** Packages, members, classes and pre-orders of a shift, each as far as it had any. */
export function sessionBlocks(shift: Shift, t: Translate): SessionBlock[] {
  // The order here is the order on the slip.
  const blocks = [
    { title: 'closeShift.packs.title', rows: packRows(shift, t) },
    { title: 'closeShift.members.title', rows: memberRows(shift, t) },
    { title: 'closeShift.classes.title', rows: classRows(shift, t) },
    { title: 'closeShift.preorders.title', rows: preorderRows(shift, t) },
  ];
  return blocks.filter(({ rows }) => rows.length > 0);
}

/**
 * Serves amounts and plain counts alike, such as check-ins. A negated 0 is left out too, since -0
 * equals 0.
 */
const unlessNone = (label: string, amount: number): Row[] =>
  amount === 0 ? [] : [[label, formatNumber(amount)]];

/**
 * A missing correction counts as 0 and gives no row. A rise of 3 shows as +3; the sign of a fall
 * is left to `formatNumber`.
 */
const changed = (label: string, by = 0): Row[] =>
  by === 0 ? [] : [[label, `${by > 0 ? '+' : ''}${formatNumber(by)}`]];

/** The price of a package is revenue only as its sessions are used. */
function packRows({ paket_summary: packs, net_sales_pretax }: Shift, t: Translate): Row[] {
  if (!packs) return [];
  const { sold_count, sold_net, refunded_net, recognised_use, recognised_breakage } = packs;
  // Takes out what packages were sold for, less refunds, and adds what was earned on them in the
  // shift. Net sales of 1,000,000 with 300,000 sold, 50,000 refunded, 120,000 used and 10,000 kept
  // give 1,000,000 - 250,000 + 130,000 = 880,000.
  const revenue = net_sales_pretax - (sold_net - refunded_net) + recognised_use + recognised_breakage;
  // The revenue row has no condition, so this block shows whenever there is a summary, even if no
  // package was sold.
  return [
    ...(sold_count > 0
      ? [[t('closeShift.packs.soldTpl', { n: sold_count }), formatNumber(sold_net)] as Row]
      : []),
    ...unlessNone(t('closeShift.packs.refunded'), -refunded_net),
    ...unlessNone(t('closeShift.packs.used'), recognised_use),
    ...unlessNone(t('closeShift.packs.kept'), recognised_breakage),
    [t('closeShift.packs.revenue'), formatNumber(revenue)],
  ];
}

function memberRows({ member_summary: members }: Shift, t: Translate): Row[] {
  if (!members) return [];
  // A kind shows if either figure is set: one renewal at a price of 0 still gets its row, and so
  // does an amount with a count of 0.
  const sold = (['new', 'renewal', 'day_pass'] as const).flatMap((kind): Row[] => {
    const { count, amount_minor } = members[kind];
    return count !== 0 || amount_minor !== 0
      ? [[t(`closeShift.members.${kind}Tpl`, { n: count }), formatNumber(amount_minor)]]
      : [];
  });
  const { spp, checkins, visitors } = members;
  // `spp` may be missing. Its late fee has a row of its own, which shows even if no months were
  // paid.
  return [
    ...sold,
    ...(spp && (spp.months !== 0 || spp.amount_minor !== 0)
      ? [[t('closeShift.members.sppTpl', { n: spp.months }), formatNumber(spp.amount_minor)] as Row]
      : []),
    ...unlessNone(t('closeShift.members.lateFee'), spp?.late_fee_minor ?? 0),
    ...unlessNone(t('closeShift.members.checkins'), checkins),
    ...unlessNone(t('closeShift.members.visitors'), visitors),
  ];
}

function classRows({ kelas_summary: classes }: Shift, t: Translate): Row[] {
  if (!classes) return [];
  const { sessions, attended, no_show, drop_in, paket_uses, correction } = classes;
  // Corrections come last as signed changes beside the counts; they are not added into the rows
  // above.
  return [
    ...unlessNone(t('closeShift.classes.sessions'), sessions),
    ...unlessNone(t('closeShift.classes.attended'), attended),
    ...unlessNone(t('closeShift.classes.noShow'), no_show),
    ...(drop_in.count !== 0 || drop_in.amount_minor !== 0
      ? [[t('closeShift.classes.onceTpl', { n: drop_in.count }), formatNumber(drop_in.amount_minor)] as Row]
      : []),
    ...unlessNone(t('closeShift.classes.fromPacks'), paket_uses),
    ...changed(t('closeShift.classes.fixAttended'), correction?.attended),
    ...changed(t('closeShift.classes.fixNoShow'), correction?.no_show),
    ...changed(t('closeShift.classes.fixPacks'), correction?.paket_uses),
  ];
}

/** Money that is in the drawer, and no sale yet. */
function preorderRows({ preorder_deposits: moved }: Shift, t: Translate): Row[] {
  if (!moved) return [];
  const row = (key: string, n: number, amount: number): Row[] =>
    n === 0 && amount === 0 ? [] : [[t(`closeShift.preorders.${key}`, { n }), formatNumber(amount)]];
  // Only what was handed back is negated: 40,000 goes to `formatNumber` as -40,000.
  return [
    ...row('receivedTpl', moved.received_count, moved.received_minor),
    ...row('appliedTpl', moved.applied_count, moved.applied_minor),
    ...row('backTpl', moved.handed_back_count, -moved.handed_back_minor),
    ...row('keptTpl', moved.forfeited_count, moved.forfeited_minor),
  ];
}

export const sessionSlipLines = (summary: ZReportSummary, { t }: SectionPrint): string =>
  sessionBlocks(summary, t)
    .map(({ title, rows }) => `${t(title)}\n${rows.map(([label, value]) => rowLine(label, value)).join('')}`)
    .join('');
