import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { addAmounts } from '@meradin/domain/money/amounts';
import { outletClock } from '@meradin/domain/schedule/businessDay';
import { isLeftInPieces } from '@meradin/domain/titipan/leftInPieces';
import { ratePerKg } from '@meradin/domain/titipan/ratePerKg';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanLine, TitipanRow } from '@meradin/wire/titipan/titipanRow';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { type AppLang, langToLocale } from '../../i18n/lang';
import { fmtWall } from '../../kit/format/clock';
import { fmtNum } from '../../kit/format/money';
import { fmtQty } from '../../kit/format/quantity';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { alikeTogether } from '../board/alikeTogether';
import { nameOfLine } from '../board/goodsWords';
import { sumsBetween } from '../board/sumsBetween';
import { localPhone } from '../handover/localPhone';
import { hasBags, refFieldOf, tellsBags } from '../intake/refField';
import { SLIP_TEXTS } from './slipTexts';

/** A line as it is printed; of what was weighed, also what each bag holds. */
export interface SlipLine {
  name: string;
  options: string;
  note: string;
  sub: string;
  amount: number;
  /** Empty for what is counted in pieces. */
  bagGrams: readonly number[];
  /** Nobody has written down what each bag weighs. */
  isGuessed: boolean;
}

/** All that the papers of an order say, in the language of the customer. */
export interface TitipanSlip {
  lang: AppLang;
  shopName: string;
  /** Where the shop is and how it is reached. */
  place: readonly string[];
  notaNumber: string;
  bags: number;
  /** How many they are, where that says something: "3 kantong" */
  count: string;
  customerName: string;
  phone: string;
  received: string;
  ready: string;
  lines: readonly SlipLine[];
  /** What lies between the lines and the total. */
  sums: readonly { label: string; amount: number }[];
  total: number;
  paid: number;
  notes: string;
  /** Name and value of what tells the thing apart; a plate is printed large. */
  ref: { name: string; value: string; isBig: boolean } | null;
  itemDesc: string;
  unclaimedNote: string;
}

/** "2,5 kg": always one decimal, so that columns agree. */
export const kgText = (grams: number): string => `${(grams / 1000).toFixed(1).replace('.', ',')} kg`;

/** "Sab 10 Jan, 17.00", by the clock on the outlet's wall. */
function timeText(iso: string, offsetMin: number, locale: string, isWholeDay = false): string {
  const at = new Date(Date.parse(iso) + offsetMin * 60_000);
  if (Number.isNaN(at.getTime())) return '';
  const shown = { weekday: 'short', day: 'numeric', month: 'short', timeZone: 'UTC' } as const;
  const day = new Intl.DateTimeFormat(locale, shown).format(at).replace(',', '');
  if (isWholeDay) return day;
  return `${day}, ${fmtWall(Date.parse(iso), offsetMin, locale)}`;
}

export function titipanSlip(
  row: TitipanRow,
  about: { outlet: Outlet; settings: TitipanSettings | null; lang: AppLang },
): TitipanSlip {
  const { outlet, settings, lang } = about;
  const texts = SLIP_TEXTS[lang];
  const locale = langToLocale(lang);
  const offset = outletClock(outlet).utcOffsetMin;
  const { kind, label } = refFieldOf(settings);
  const refName = { plate: texts.plate, serial: texts.serial, custom: label ?? '', none: '' }[kind];
  const shopName = printedBusinessName(outlet.name);
  const place = [outlet.name === shopName ? '' : outlet.name, outlet.address_line1, outlet.phone];
  return {
    lang,
    shopName,
    notaNumber: row.nota_number,
    bags: hasBags(settings) ? row.bags : 0,
    count: tellsBags(row.bags, hasBags(settings), outlet)
      ? texts[isLeftInPieces(outlet.business_type) ? 'pieces' : 'bags'](row.bags)
      : '',
    customerName: row.customer_name,
    place: place.filter((line): line is string => Boolean(line?.trim())),
    phone: localPhone(row.customer_phone_e164),
    received: timeText(row.created_at, offset, locale),
    ready: timeText(row.ready_at, offset, locale, row.pindahan),
    lines: alikeTogether(row.lines).map((line) => slipLine(line, lang)),
    sums: sumsOf(row, lang),
    total: row.grand_total_minor,
    paid: row.paid_minor,
    notes: [row.legacy_number && `${texts.oldNota} ${row.legacy_number}`, row.notes]
      .filter(Boolean)
      .join('\n'),
    ref: row.ref_label ? { name: refName, value: row.ref_label, isBig: kind === 'plate' } : null,
    itemDesc: row.item_desc ?? '',
    unclaimedNote: settings?.unclaimed_note?.trim() ?? '',
  };
}

function slipLine(line: TitipanLine, lang: AppLang): SlipLine {
  const locale = langToLocale(lang);
  const { measured_grams: grams, charged_grams: charged, bag_grams: bags = [] } = line;
  const amount = line.price_minor ?? line.line_subtotal;
  const quantity = Number(line.quantity) || 1;
  return {
    name: nameOfLine(line, locale),
    options: [
      ...(line.uses_session ? [SLIP_TEXTS[lang].paidAhead] : []),
      ...(line.options ?? []).map((names) => pickLocalized(names, locale, '')),
    ].join(' · '),
    note: line.note ?? '',
    sub: grams
      ? `${weightText(line, lang)} x ${fmtNum(ratePerKg(amount, charged || grams))}`
      : `${fmtQty(quantity)} x ${fmtNum(Math.round(amount / quantity))}`,
    amount,
    bagGrams: bags.length > 0 ? bags : grams ? [grams] : [],
    isGuessed: grams !== null && bags.length === 0,
  };
}

function weightText({ measured_grams, charged_grams, bag_grams = [] }: TitipanLine, lang: AppLang): string {
  const grams = measured_grams ?? 0;
  const parts =
    bag_grams.length > 1 ? `${bag_grams.map((bag) => kgText(bag).slice(0, -3)).join(' + ')} = ` : '';
  const least =
    charged_grams && charged_grams > grams ? ` (${SLIP_TEXTS[lang].least(kgText(charged_grams))})` : '';
  return `${parts}${kgText(grams)}${least}`;
}

function sumsOf(row: TitipanRow, lang: AppLang): TitipanSlip['sums'] {
  const texts = SLIP_TEXTS[lang];
  const { issues = [] } = row;
  const { off, service, tax, rounding } = sumsBetween(row);
  const made = issues.filter(({ compensation_minor }) => compensation_minor > 0);
  const compensation = addAmounts(made.map(({ compensation_minor }) => compensation_minor));
  const discount = Math.max(0, off - compensation);
  return [
    ...made.map(({ kind, compensation_minor: amount }) => ({
      label: texts.comp(texts.kinds[kind]),
      amount: -amount,
    })),
    { label: texts.discount, amount: -discount },
    { label: texts.service, amount: service },
    { label: texts.tax, amount: tax },
    { label: texts.rounding, amount: rounding },
  ].filter(({ amount }) => amount !== 0);
}
