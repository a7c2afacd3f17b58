/*
 * Builds the bytes of one station's kitchen ticket: a head with table or number, the dishes in
 * sections, and the reason if it cancels something. The same path makes slips for a table that has
 * moved, which have a head and no dishes. Text is wrapped to the paper's width before it becomes
 * bytes, and pieces that don't apply are empty arrays, so that `concat` can take them all. Bold,
 * size and alignment are modes of the printer that last until switched off, so each function here
 * ends those it has begun.
 */
import { formatQtyID } from '@meradin/domain/money/formatQtyID';
import { formatWeighedQty } from '@meradin/domain/money/weighedRate';
import { startsWithTableWord } from '@meradin/domain/text/tableTitle';
import { type AppLang, langToLocale } from '../i18n/lang';
import { pickSecondaryNames } from '../i18n/localizedNames';
import { translate } from '../i18n/translate';
import { clockAt } from '../kit/format/clock';
import { splitOrderNote } from '../order/orderNote';
import { visualWidth } from '../printer/columns';
import {
  alignCenter,
  alignLeft,
  bold,
  cjkNameBoost,
  concat,
  cutPaper,
  doubleSize,
  init,
  lineFeed,
  oneLine,
  receiptWidth,
  separatorLine,
  tallText,
  text,
  wrapText,
} from '../printer/escpos';
import { blockRows } from '../printer/slips/blockRows';
import { sectionKitchenLines } from './sectionKitchenLines';
import type { KitchenRound, KitchenTicketLine } from './ticket';

/** What one station has to make, for cooks who read it from a distance. The language's texts must be loaded. */
export function renderKitchenTicket(round: KitchenRound & { station?: string }): Uint8Array {
  const { lang, cancel, lines, moved, ticketOrder } = round;
  const sections = sectionKitchenLines(
    moved ? [] : lines,
    ticketOrder,
    translate('kitchen.otherLines', lang),
  );
  // Runs on across the sections, so the parts of a package that follow each other share one
  // heading, even with a category heading between them.
  let previous: KitchenTicketLine | undefined;
  const printed = sections.flatMap(({ heading, lines }) => [
    ...(heading ? [text(asRows(kitchenCategoryHeadingRows(heading, receiptWidth())))] : []),
    ...lines.flatMap((line) => {
      // The heading has to be made before `previous` moves on, or each line would be compared with
      // itself. `flatMap` opens this array but leaves the byte arrays in it whole.
      const parts = [bundleHeading(line, previous), lineParts(line, round)];
      previous = line;
      return parts;
    }),
  ]);
  // `init` comes first, so that no mode of an earlier job carries over, and the cut comes last,
  // after three feeds.
  return concat(
    init(),
    head(round),
    text(separatorLine()),
    ...printed,
    text(moved ? '' : separatorLine()),
    cancel?.reason ? text(blockRows('', cancel.reason)) : new Uint8Array(),
    lineFeed(3),
    cutPaper(),
  );
}

const asRows = (rows: readonly string[]) => rows.map((row) => `${row}\n`).join('');

function head(round: KitchenRound & { station?: string }): Uint8Array {
  const { lang, orderNumber, openedAt, customerName, wantedAt, cashier, station, cancel, moved } = round;
  const tableLabel = moved ? translate('kitchen.movedTpl', lang, moved) : round.tableLabel;
  // A moved slip counts as being at a table whatever its label says. With "MEJA 4" the table is
  // printed big and the number goes down to the facts; with "—" the number alone is big.
  const isAtTable = moved !== undefined || startsWithTableWord(tableLabel);
  // Whoever has no table is called by the number.
  const place = isAtTable ? [tableLabel] : [orderNumber, tableLabel === '—' ? '' : tableLabel];
  // A cancellation takes precedence over a move.
  const heading =
    (cancel && translate('kitchen.cancelled', lang)) || (moved && translate('kitchen.moved', lang)) || '';
  const fetched =
    wantedAt && translate('kitchen.fetchTpl', lang, { time: clockAt(wantedAt, langToLocale(lang)) });
  const recipient = [customerName, fetched].filter(Boolean).join(' · ');
  const big = [round.copyLabel ?? '', heading, ...place].filter(Boolean);
  // On a cancel slip these are who cancelled and when, and where that isn't known, the cashier and
  // the time of opening. Empty facts are dropped, so no separator stands alone: "0042 · 14.05".
  const facts = [
    isAtTable ? orderNumber : '',
    oneLine(station ?? '').toUpperCase(),
    cancel?.by ?? cashier,
    clockAt(cancel?.at ?? openedAt, langToLocale(lang)),
  ].filter(Boolean);
  // Double-size letters take two columns, so on paper of 32 columns the big rows wrap at 16. The
  // recipient and the facts have the full width.
  return concat(
    alignCenter(),
    bold(true),
    doubleSize(true),
    text(asRows(big.flatMap((words) => wrapText(words, Math.floor(receiptWidth() / 2))))),
    doubleSize(false),
    recipient ? text(asRows(wrapText(recipient))) : new Uint8Array(),
    bold(false),
    // A row doesn't end or begin with what stands between two facts.
    text(asRows(wrapText(facts.join(' · ')).map((row) => row.replace(/^· | ·$/g, '')))),
    alignLeft(),
  );
}

/**
 * Name and key are both compared: two packages of the same name one after the other get a heading
 * each.
 */
function bundleHeading(line: KitchenTicketLine, previous: KitchenTicketLine | undefined): Uint8Array {
  const { bundleParentName: name, bundleKey } = line;
  const isSame = name === previous?.bundleParentName && bundleKey === previous?.bundleKey;
  if (!name || isSame) return new Uint8Array();
  return concat(bold(true), text(blockRows('>> ', `Paket Hemat: ${name}`)), bold(false));
}

function lineParts(line: KitchenTicketLine, { lang, cancel, secondaryNameLangs }: KitchenRound): Uint8Array {
  const { qty, qtyUnitLabel, variant, remainingQty = 0, modifiers } = line;
  const indent = line.bundleParentName ? '  ' : '';
  const count = qtyUnitLabel ? formatWeighedQty(qty, qtyUnitLabel) : `${formatQtyID(qty)} ×`;
  const others = pickSecondaryNames(line.name, line.nameLocalized, secondaryNameLangs);
  const remaining = translate('kitchen.remaining', lang);
  // What is left to make is told on a cancel slip alone, and not when it is zero.
  const details = [
    variant?.trim() ? blockRows(`${indent}  `, variant) : '',
    cancel && remainingQty > 0 ? `${indent}  ${remaining} ${formatQtyID(remainingQty)} ×\n` : '',
    ...modifiers.map((option) => blockRows(`${indent}  + `, option)),
  ];
  // The big type ends after the names, so that size, options and notes come in plain letters
  // beneath them.
  return concat(
    bold(true),
    tallText(true),
    cjkNameBoost(true),
    text(blockRows(`${indent}${count} `, line.name)),
    text(others.map((name) => blockRows(`${indent}    `, name)).join('')),
    cjkNameBoost(false),
    tallText(false),
    bold(false),
    text(details.join('')),
    notes(line, `${indent}  `, lang),
  );
}

/** What a guest wrote for the whole order stands before what concerns the dish; an allergy is in bold. */
function notes({ note, allergy }: KitchenTicketLine, indent: string, lang: AppLang): Uint8Array {
  const { isOrderScoped, text: written } = splitOrderNote(note);
  const labelled = (key: string, words: string) =>
    [translate(key, lang), words.trim()].filter(Boolean).join(': ');
  // With an allergy the first " — " parts the order's note from the dish's: "A — B — C" gives "A"
  // for the order and "B — C" as the warning. Without one, the whole text is the order's note.
  const [forOrder, ...own] = isOrderScoped && allergy ? written.split(' — ') : [written];
  const warning = isOrderScoped ? own.join(' — ') : written;
  // A dish's note with an allergy appears in the bold row alone, not twice. If no words were
  // written, the label stands there without a colon.
  return concat(
    isOrderScoped
      ? text(blockRows(`${indent}! `, labelled('kitchen.orderNote', forOrder!)))
      : text(written && !allergy ? blockRows(`${indent}! `, written) : ''),
    ...(allergy
      ? [bold(true), text(blockRows(`${indent}!! `, labelled('kitchen.allergy', warning))), bold(false)]
      : []),
  );
}

/** "-- KOPI -----", as wide as the paper. */
export function kitchenCategoryHeadingRows(name: string, width: number): string[] {
  // Three columns are kept for the "-- " of the first row, by which later rows are indented. On
  // very narrow paper the name still gets eight.
  const rows = wrapText(oneLine(name).toUpperCase(), Math.max(8, width - 3)).filter(Boolean);
  if (rows.length === 0) return ['-'.repeat(width)];
  const marked = rows.map((row, at) => `${at === 0 ? '-- ' : '   '}${row}`);
  const last = marked.pop()!;
  // Counted in columns, not characters. "-- MINUMAN" takes 10 of 32, and one goes to the space, so
  // 21 dashes follow. With room for fewer than two there are none.
  const rest = width - visualWidth(last) - 1;
  return [...marked, rest >= 2 ? `${last} ${'-'.repeat(rest)}` : last];
}
