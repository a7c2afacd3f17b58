import type { OutboxEntry } from '../api/outbox/queue/entry';
import type { Translate } from '../i18n/translate';
import { methodDisplayLabel } from '../payment/methodDisplayLabel';
import { entryAmountMinor, entryTitle } from './entryTexts';

/** What a screen knows of the records that an entry names only by their ids. */
export interface EntryLook {
  tableCode: (tableId: string) => string | null;
  unitCode?: (entry: OutboxEntry) => string | null;
  itemName?: (itemId: string) => string | null;
  staffName: (userId: string) => string | null;
}

export interface FactRow {
  label: string;
  value: string;
  muted?: boolean;
}

/** What is left of a type after years in a store. */
type Fields = Record<string, unknown>;

const textOf = (value: unknown): string | null => (typeof value === 'string' && value ? value : null);
const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null;
const recordsOf = (value: unknown): Fields[] => (Array.isArray(value) ? value.filter(isRecord) : []);

export type EntryFacts = ReturnType<typeof entryFacts>;

export function entryFacts(entry: OutboxEntry, look: EntryLook, t: Translate) {
  // Stored entries may be years old, so each field is looked at before it is believed.
  const fields = entry as unknown as Fields;
  const body = isRecord(fields.body) ? fields.body : {};
  const lines = Array.isArray(body.lines) ? body.lines : Array.isArray(fields.lines) ? fields.lines : [];
  const payments = recordsOf(body.payments);
  const tenders = payments.length > 0 ? payments : recordsOf([body.payment]);
  const methods = tenders.map(({ method }) => textOf(method)).filter((method) => method !== null);
  const single = textOf(fields.paymentMethod);
  const cashier = textOf(body.cashier_user_id) ?? textOf(fields.actorUserId);
  const createdAt = textOf(entry.clientCreatedAt) ?? textOf(body.client_created_at) ?? entry.enqueuedAt;
  const title = [
    entryTitle(entry, t, look.unitCode),
    subjectName(fields, look),
    placeOf(entry, body, look, t),
  ];
  return {
    title: title.filter(Boolean).join(' · '),
    amountMinor: entryAmountMinor(entry),
    /** When the write was made on the device. */
    createdAtMs: Date.parse(createdAt) || null,
    /** Null for a write without lines. */
    itemCount: lines.length > 0 ? recordsOf(lines).reduce((sum, line) => sum + quantityOf(line, 0), 0) : null,
    /** Codes, each once. */
    methods: [...new Set(single ? [...methods, single] : methods)],
    cashierName: cashier && look.staffName(cashier),
    /** On the paper that the guest holds. */
    receiptNumber: textOf(body.local_receipt_number),
    /** Of the bill that it changes. */
    orderNumber: entry.billName?.number || null,
    /** The server gives the number once it has the order. */
    orderNoLater: entry.kind === 'sale' || entry.kind === 'openTab',
    customerName: textOf(body.customer_name) ?? textOf(fields.customerName),
    /** "2× Es Kopi Susu"; null unless every line has a name. */
    lineNames: namesOf(recordsOf(lines), look.itemName),
  };
}

/** The item or the person that was changed. */
function subjectName({ itemId, staffId }: Fields, look: EntryLook): string | null {
  const [item, staff] = [textOf(itemId), textOf(staffId)];
  return (item && look.itemName?.(item)) || (staff && look.staffName(staff));
}

function placeOf(entry: OutboxEntry, body: Fields, look: EntryLook, t: Translate): string | null {
  const fields = entry as unknown as Fields;
  const from = entry.billName?.tableCode;
  const to = textOf(fields.newTableCode);
  if (from && to) return t('order.tableTpl', { code: `${from} → ${to}` });
  const tableId = textOf(body.table_id) ?? textOf(fields.paidTableId) ?? textOf(fields.tableId);
  const code = textOf(fields.tableCode) ?? to ?? (tableId && look.tableCode(tableId)) ?? from;
  if (code) return t('order.tableTpl', { code });
  if (entry.billName?.number) return t('paysheet.success.orderTpl', { number: entry.billName.number });
  const type = textOf(body.fulfillment_type);
  return type && t(`fulfillment.${type}`);
}

const quantityOf = ({ quantity }: Fields, otherwise: number) =>
  typeof quantity === 'number' && Number.isFinite(quantity) ? quantity : otherwise;

function namesOf(lines: Fields[], itemName: EntryLook['itemName']): string[] | null {
  if (!itemName || lines.length === 0) return null;
  const names = lines.map((line) => {
    const name = textOf(line.open_name) ?? itemName(textOf(line.item_id) ?? '');
    return name && `${quantityOf(line, 1)}× ${name}`;
  });
  return names.every((name) => name !== null) ? (names as string[]) : null;
}

const MOST_LINES = 5;

/** The first lines, and how many more there are. */
export function lineList({ lineNames }: EntryFacts, t: Translate, most = MOST_LINES): string[] | null {
  if (!lineNames || lineNames.length <= most) return lineNames;
  return [...lineNames.slice(0, most), t('sync.panel.moreLinesTpl', { n: lineNames.length - most })];
}

/** What was sold, in one line: "2× Es Kopi Susu +3 lagi". */
export const contentLine = (facts: EntryFacts, t: Translate): string | null =>
  lineList(facts, t, 1)?.join(' ') ?? itemsText(facts, t);

export const methodsText = ({ methods }: EntryFacts, t: Translate): string =>
  methods.map((method) => methodDisplayLabel(t, method)).join(' + ');

const itemsText = ({ itemCount }: EntryFacts, t: Translate): string | null =>
  itemCount === null ? null : t('order.itemCountTpl', { n: itemCount });

/** What a person may want to know before deciding. The title and the amount stand above it. */
export function factRows(facts: EntryFacts, t: Translate, formatTime: (ms: number) => string): FactRow[] {
  const content = lineList(facts, t)?.join('\n') ?? itemsText(facts, t);
  const rows: [labelKey: string, value: string | null, muted?: boolean][] = [
    ['sync.panel.created', facts.createdAtMs === null ? null : formatTime(facts.createdAtMs)],
    ['sync.panel.cashier', facts.cashierName],
    ['sync.panel.customer', facts.customerName],
    ['sync.panel.content', content],
    ['sync.panel.payment', methodsText(facts, t)],
    ['sync.panel.receiptNo', facts.receiptNumber],
    ['sync.panel.orderNo', facts.orderNumber],
    ['sync.panel.orderNo', facts.orderNoLater ? t('sync.panel.orderNoLater') : null, true],
  ];
  return rows.flatMap(([labelKey, value, muted]) => (value ? { label: t(labelKey), value, muted } : []));
}
