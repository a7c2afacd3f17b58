/*
 * Turns the figures of the dashboard into one ordered list of things to look after, each with a
 * title, a tone and the place its button leads to. `attentionItems` writes out shifts, drawers,
 * preorders, unsent sales, units and missing costs itself, and calls `waitingItems` for each place
 * to get late rounds, stock and stale bills. `namesOf` words the goods in the stock items. Nothing
 * is fetched or kept here: the result follows from the situation, its `now` and the translator.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { DashboardAttention, StockAlert } from '@meradin/wire/reports/dashboard';
import { outletUtcOffsetMin } from '../api/outlet/outlets';
import type { Translate } from '../i18n/translate';
import { outletDayTime } from '../kit/format/days';
import { fmtIDR } from '../kit/format/money';
import { countNeedingAttention, elapsedMins, elapsedShort } from '../kit/format/orderAge';
import { formatBusinessDate } from '../shift/shiftAge';
import { VARIANCE_ALERT_MINOR } from '../shift/varianceTone';

/**
 * Just what identifies a counted drawer. Whole rows of closes and uncounted drawers are passed as
 * a `Place`, which works because they carry these two fields.
 */
type Close = Pick<DashboardAttention['last_closes'][number], 'shift_id' | 'business_date'>;

/** Where it is dealt with: a view, a report, the count of a drawer, or what one of several outlets has to say. */
export type Place =
  | 'jadwal'
  | 'meja'
  | 'sinkron'
  | 'shift'
  | 'pesanan-aktif'
  | 'stok'
  | 'preorder'
  | 'itemMargin'
  | Close
  | { outlet_id: string; view: 'pesanan-aktif' | 'stok' };

export interface AttentionItem {
  key: string;
  tone: 'danger' | 'warn';
  title: string;
  /** Belongs to the title. */
  amount?: number;
  /** Who, where, and since when. */
  about: string;
  /** How it comes to that amount. */
  sums?: readonly [label: string, amount: number][];
  /**
   * A plain string names a view or report; an object also says which shift or outlet is meant, so
   * whoever opens it has to tell the forms apart.
   */
  place: Place;
  /** What the button says that leads there. */
  action: string;
}

interface Situation {
  attention: DashboardAttention;
  /** Sales that only this till knows of. */
  unsent: number;
  /** Of the till's own outlet: what is rented by the hour and wants somebody now. */
  units?: readonly string[];
  /** Items that were sold without a known cost; none for who may not see costs. */
  uncosted: number;
  /**
   * One moment for the whole list, so that ages and the count of stale bills agree with each
   * other.
   */
  now: number;
  locale: string;
  /** Of several outlets, each is named. */
  isOfAll: boolean;
}

/** What somebody has to look after, the most pressing first. */
export function attentionItems(situation: Situation, t: Translate): AttentionItem[] {
  const { attention, unsent, uncosted, locale, units = [] } = situation;
  // Puts the outlet in front only when several are shown: "Outlet, cashier" instead of "cashier".
  const at = (outlet: string, text: string) => (situation.isOfAll ? `${outlet}, ${text}` : text);
  const { forgotten_shifts, last_closes } = attention;
  // Copies on the device may be older than these.
  const places: readonly Waiting[] = (situation.isOfAll && attention.by_outlet) || [attention];
  // Each place yields its three groups separately, so that they can be joined by kind further
  // down: the late rounds of all places, then their stock, then their stale bills.
  const waiting = places.map((place) => waitingItems(place, situation, t));
  // The order written here is the order shown; nothing sorts by tone afterwards, so a new kind of
  // item must be put in at its rank. The conditions compare with `> 0` because they must give
  // `false` when they fail: a bare 0 would get through the filter at the end.
  const items: (AttentionItem | false)[] = [
    ...forgotten_shifts.map(
      (shift): AttentionItem => ({
        key: `shift-${shift.outlet_id}`,
        tone: 'danger',
        title: t('dasbor.attn.shiftTpl', { day: formatBusinessDate(shift.opened_at, locale) }),
        about: at(shift.outlet_name, shift.cashier_name),
        place: 'shift',
        action: t('dasbor.attn.openShift'),
      }),
    ),
    ...last_closes
      .filter(({ variance_minor }) => variance_minor !== 0)
      .map((close): AttentionItem => {
        const { outlet_id, variance_minor: variance, expected_minor, counted_minor } = close;
        const closed = {
          name: close.cashier_name,
          time: outletDayTime(close.closed_at, outletUtcOffsetMin(outlet_id), locale),
        };
        // A variance of -5,000 becomes the "short" title with the amount 5,000. The tone turns to
        // danger at the threshold itself, not only above it. The sums appear only if
        // `expected_minor` came along, since the counted amount alone explains nothing.
        return {
          key: `drawer-${outlet_id}`,
          tone: Math.abs(variance) >= VARIANCE_ALERT_MINOR ? 'danger' : 'warn',
          title: t(variance < 0 ? 'dasbor.attn.short' : 'dasbor.attn.over'),
          amount: Math.abs(variance),
          about: at(close.outlet_name, t('dasbor.attn.closedTpl', closed)),
          ...(expected_minor !== undefined && {
            sums: [
              [t('dasbor.expected'), expected_minor],
              [t('dasbor.counted'), counted_minor],
            ],
          }),
          place: close,
          action: t('dasbor.attn.openClose'),
        };
      }),
    ...(attention.uncounted_drawers ?? []).map((drawer): AttentionItem => {
      const time = outletDayTime(drawer.closed_at, outletUtcOffsetMin(drawer.outlet_id), locale);
      const { reopened_minor: next } = drawer;
      // Compared with null on purpose: a drawer reopened with 0 still gets its phrase, and only an
      // unknown amount leaves it out.
      const about = [
        t('dasbor.attn.autoClosedTpl', { time }),
        ...(next === null ? [] : [t('dasbor.attn.reopenedTpl', { amount: fmtIDR(next) })]),
      ];
      return {
        key: `uncounted-${drawer.outlet_id}`,
        tone: 'danger',
        title: t('dasbor.attn.uncounted'),
        amount: drawer.expected_minor,
        about: at(drawer.outlet_name, about.join(', ')),
        place: drawer,
        action: t('dasbor.attn.openClose'),
      };
    }),
    ...(attention.preorder_returns ?? []).map(
      ({ outlet_id, outlet_name, count, amount_minor }): AttentionItem => ({
        key: `returns-${outlet_id}`,
        tone: 'warn',
        amount: amount_minor,
        title: t('preorderBoard.list.action'),
        about: at(outlet_name, t('dasbor.attn.returnsTpl', { count })),
        place: 'preorder',
        action: t('dasbor.attn.openPreorders'),
      }),
    ),
    unsent > 0 && {
      key: 'unsent',
      tone: 'warn',
      title: t('dasbor.attn.unsentTpl', { count: unsent }),
      about: t('dasbor.attn.unsentAbout'),
      place: 'sinkron',
      action: t('dasbor.attn.openQueue'),
    },
    units.length > 0 && {
      key: 'units',
      tone: 'danger',
      title: t('dasbor.attn.unitsTpl', { count: units.length }),
      about: units.join(', '),
      place: 'meja',
      action: t('dasbor.attn.openUnits'),
    },
    ...waiting.flatMap(({ late }) => late),
    ...waiting.flatMap(({ stock }) => stock),
    ...waiting.flatMap(({ stale }) => stale),
    uncosted > 0 && {
      key: 'hpp',
      tone: 'warn',
      title: t('reports.margin.uncostedTpl', { n: uncosted }),
      about: t('dasbor.attn.uncostedAbout'),
      place: 'itemMargin',
      action: t('dasbor.attn.openItems'),
    },
  ];
  return items.filter((item) => item !== false);
}

/**
 * Fits both the whole attention and one entry of `by_outlet`, which is why the outlet fields are
 * optional.
 */
type Waiting = Pick<DashboardAttention, 'stock' | 'open_bills' | 'late_rounds'> & {
  outlet_id?: string;
  outlet_name?: string;
};

/** At one outlet; without a name at the only one, or at the one that is shown. */
function waitingItems(place: Waiting, { now, locale }: Situation, t: Translate) {
  const { stock, open_bills, outlet_id, outlet_name = '' } = place;
  const rounds = place.late_rounds ?? [];
  const since = (time: string) => elapsedShort(elapsedMins(time, now), t);
  // `outlet_id` decides three things at once: the suffix that keeps keys apart between outlets,
  // whether the place names its outlet, and whether the button does.
  const item = (
    key: string,
    tone: AttentionItem['tone'],
    [title, about]: [title: string, about: string],
    view: 'pesanan-aktif' | 'stok',
  ): AttentionItem => ({
    key: outlet_id ? `${key}-${outlet_id}` : key,
    tone,
    title,
    about: [outlet_name, about].filter(Boolean).join(', '),
    place: outlet_id ? { outlet_id, view } : view,
    action: outlet_id
      ? t('dasbor.attn.seeTpl', { outlet: outlet_name })
      : t(view === 'stok' ? 'dasbor.inv.open' : 'dasbor.liveOrders.open'),
  });
  // `count` is the full number from the report, while the rows are just those that were sent
  // along, so there may be fewer. The title states the count, and the names come from the matching
  // rows.
  const ofStock = (key: 'neg' | 'out' | 'low', count: number, isOf: (left: number) => boolean) => {
    if (count === 0) return [];
    const rows = stock.rows.filter((row) => isOf(row.stock));
    const said: [string, string] = [t(`dasbor.attn.${key}Tpl`, { count }), namesOf(rows, count, locale, t)];
    return [item(key, key === 'low' ? 'warn' : 'danger', said, 'stok')];
  };
  // The first round is taken as the oldest without sorting, so `late_rounds` has to arrive oldest
  // first. The same holds for `open_bills` below.
  const [oldest] = rounds;
  // The table is named if there is one, else the order number; with neither, the name stays empty.
  const who = oldest?.table_code
    ? t('sellCart.tableTpl', { code: oldest.table_code })
    : (oldest?.order_number ?? '');
  // Above zero this also proves that `open_bills` has a first entry, which the `!` further down
  // relies on.
  const stale = countNeedingAttention(open_bills, now);
  return {
    late: oldest
      ? [
          item(
            'late',
            'danger',
            [
              t('dasbor.attn.roundsTpl', { count: rounds.length }),
              t('dasbor.attn.waitsTpl', { who, time: since(oldest.sent_at) }),
            ],
            'pesanan-aktif',
          ),
        ]
      : [],
    stock: [
      ...ofStock('neg', stock.negative, (left) => left < 0),
      ...ofStock('out', stock.out, (left) => left === 0),
      ...ofStock('low', stock.low, (left) => left > 0),
    ],
    stale:
      stale > 0
        ? [
            item(
              'stale',
              'warn',
              [
                t('dasbor.attn.lateTpl', { count: stale }),
                t('dasbor.attn.oldestTpl', { time: since(open_bills[0]!) }),
              ],
              'pesanan-aktif',
            ),
          ]
        : [],
  };
}

/** What lasts longer can wait for the next delivery. */
const FAR_DAYS = 15;

/** Only the first few are known by name. */
function namesOf(rows: readonly StockAlert[], count: number, locale: string, t: Translate): string {
  const names = rows.map(({ name_localized, item_name, days_left }) => {
    const name = pickLocalized(name_localized, locale, item_name);
    // Goods without an estimate, or with 15 days and more, are named plainly. 14.9 days are given
    // as 14, and 0.4 gets the wording for today.
    if (days_left === undefined || days_left >= FAR_DAYS) return name;
    return t(days_left < 1 ? 'dasbor.attn.lastsTodayTpl' : 'dasbor.attn.lastsTpl', {
      name,
      n: Math.floor(days_left),
    });
  });
  // Equal names are said once, but the dots depend on the rows before that. Three rows with two
  // different names and a count of 3 give "A, B"; with a count of 5 they give "A, B, …". Without
  // rows the text is empty.
  return `${[...new Set(names)].join(', ')}${names.length > 0 && count > names.length ? ', …' : ''}`;
}
