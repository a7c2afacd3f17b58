/*
 * Divides preorders among the lists of the board and turns those lists into sections of drawn
 * rows. `listsOf` puts each preorder into exactly one list; the caller narrows the lists with
 * `isFoundBy` and hands them to `sectionsOf`, which has a row function for each section. Finished
 * rows are kept in a module-wide map under the preorder object itself, so a preorder must not be
 * changed in place: a change has to arrive as a new object, or the old row stays on the board.
 */
import { daysReady } from '@meradin/domain/titipan/waiting';
import type { BoardRowView, BoardSection } from '../../titipan/board/boardViews';
import { isOpenGoods, leftShort, owedBack } from '../../titipan/board/goods';
import { lineSummary, saidNumber, shelfRow, type Words, wishesOf } from '../../titipan/board/goodsWords';
import { dayText, dayWithin } from './dayText';
import { byDay, owedDeposit, type Preorder } from './preorder';

export interface PreorderActs {
  markReady: (preorder: Preorder) => void;
  unmark: (preorder: Preorder) => void;
  putOff: (preorder: Preorder) => void;
}

/** The lists of the board: what must come, and what somebody can take or gets back. */
export interface PreorderLists {
  late: Preorder[];
  come: Preorder[];
  /**
   * Not on the shelf by the count. Goods that nobody counts land here too, and `comingRow` still
   * lets somebody mark them.
   */
  waiting: Preorder[];
  ready: Preorder[];
  /** Money goes back. */
  action: Preorder[];
  /** Gone, and not paid in full. */
  short: Preorder[];
  /**
   * Closed with nothing left to settle; `sectionsOf` parts it by status.
   */
  gone: Preorder[];
}

export function listsOf(all: readonly Preorder[]): PreorderLists {
  const lists: PreorderLists = {
    late: [],
    come: [],
    waiting: [],
    ready: [],
    action: [],
    short: [],
    gone: [],
  };
  // `sort` works in place and `all` belongs to the caller, hence the copy. Sorted once before the
  // split, each list comes out by day and then by nota number.
  for (const each of [...all].sort(byDay)) lists[listOf(each)].push(each);
  return lists;
}

/**
 * The first test that fits wins, so their order matters. A cancelled preorder with 50_000 owed
 * back is 'action' whatever its column says; a closed one in the column 'action' that lacks 20_000
 * is 'short'.
 */
function listOf(each: Preorder): keyof PreorderLists {
  const { column } = each.place;
  if (!isOpenGoods(each) && owedBack(each) > 0) return 'action';
  if (column === 'action') return leftShort(each) > 0 ? 'short' : 'action';
  // Comes after the tests for money: what is in 'gone' stays hidden until somebody searches, and
  // an unsettled sum would be hidden with it.
  if (!isOpenGoods(each)) return 'gone';
  if (column === 'ready' || column === 'late') return column;
  return each.isOnShelf ? 'come' : 'waiting';
}

export const isFoundBy = (preorder: Preorder, query: string, locale: string): boolean => {
  const typed = query.trim().toLowerCase();
  if (typed === '') return true;
  // "A-0014" is a nota, and no end of a phone number.
  const digits = /[a-z]/.test(typed) ? '' : typed.replace(/\D/g, '').replace(/^62/, '0');
  // Both sides are brought to the same form: a stored "+62812000111" becomes "0812000111", and a
  // typed "+62 812" becomes "0812", which is found in it.
  const phone = (preorder.customer_phone_e164 ?? '').replace(/\D/g, '').replace(/^62/, '0');
  // Fewer than three digits are looked for in the texts only. The length also keeps a typed name
  // from finding every phone, as its `digits` are empty and `includes('')` is true.
  return (
    [preorder.nota_number, preorder.customer_name, lineSummary(preorder, locale)].some((text) =>
      text.toLowerCase().includes(typed),
    ) ||
    (digits.length >= 3 && phone.includes(digits))
  );
};

/** Of goods that have yet to come. */
export function comingRow(preorder: Preorder, words: Words, acts: PreorderActs): BoardRowView {
  const { t, locale } = words;
  const isLate = preorder.place.column === 'late';
  const some = Number(preorder.goods_ready_qty);
  const deposit = owedDeposit(preorder);
  // What the shelf has can be marked even when late. Uncounted goods can be marked only until they
  // are late; from then on the row offers to put them off. Counted goods that are not there and
  // not late get a quiet row without an act.
  const canBeReady = preorder.isOnShelf || (preorder.isUncounted && !isLate);
  return {
    id: preorder.order_id,
    no: saidNumber(preorder),
    name: preorder.customer_name,
    when: dayText(preorder.ready_at, words),
    detail:
      some > 0
        ? t('preorderBoard.some', { n: some, all: Number(preorder.goods_qty) })
        : [lineSummary(preorder, locale), wishesOf(preorder, locale)].filter(Boolean).join(' · '),
    ...(isLate ? { ground: 'rose' as const } : !canBeReady && { ground: 'quiet' as const }),
    ...(deposit > 0 && { amount: deposit, note: t('preorderBoard.noDeposit'), noteTone: 'gold' as const }),
    ...(canBeReady
      ? { act: { label: t('preorderBoard.ready'), run: () => acts.markReady(preorder) } }
      : isLate && { act: { label: t('preorderBoard.putOff'), run: () => acts.putOff(preorder) } }),
  };
}

/** Of goods that wait for whoever ordered them: since when, not until when. */
export function readyRow(preorder: Preorder, words: Words): BoardRowView {
  const { time } = words;
  // The shared helpers get a copy whose `status_changed_at` is the moment the goods were ready,
  // where that is known. The preorder itself stays untouched.
  const since = { ...preorder, status_changed_at: preorder.goods_ready_at ?? preorder.status_changed_at };
  // With 3 reminder days, a row turns rose on day 3 and not on day 2. Zero switches this off;
  // without the first test, 0 >= 0 would colour a row at once.
  const isLong = time.reminderDays > 0 && daysReady(since, time) >= time.reminderDays;
  const row = shelfRow(since, words);
  const { forfeit_due, forfeit_deadline: until } = preorder.place;
  const detail = [
    row.detail,
    // Before the wishes: a phone cuts off what is long.
    forfeit_due && until && words.t('preorderPickup.forfeit', { day: dayWithin(until, words) }),
    // Whoever hands a cake over looks for the name on it.
    wishesOf(preorder, words.locale),
  ];
  // The spread comes first, so that `detail` and `whenTone` replace those of `shelfRow`, even
  // where the tone is undefined.
  return {
    ...row,
    detail: detail.filter(Boolean).join(' · '),
    whenTone: isLong ? 'rose' : undefined,
  };
}

/** Of money that goes back, or that is missing. */
export function actionRow(preorder: Preorder, words: Words): BoardRowView {
  const { t } = words;
  const isGone = preorder.place.needs_action.includes('unavailable');
  // Goods that cannot come give back all that was paid: 50_000 paid shows 50_000. Otherwise the
  // sum owed back counts, and where that is zero the row shows what is missing.
  const back = isGone ? preorder.paid_minor : owedBack(preorder);
  return {
    id: preorder.order_id,
    no: saidNumber(preorder),
    name: preorder.customer_name,
    when: dayText(preorder.unavailable_at ?? preorder.status_changed_at, words),
    detail: isGone
      ? t('preorderBoard.goneTpl', { goods: lineSummary(preorder, words.locale) })
      : preorder.status === 'cancelled'
        ? t('titipanBoard.cancelled')
        : lineSummary(preorder, words.locale),
    amount: isGone || back > 0 ? back : leftShort(preorder),
    note: t(isGone || back > 0 ? 'titipanBoard.giveBack' : 'preorderBoard.short'),
    noteTone: 'gold',
  };
}

/** The rows that were drawn last: a letter in the search only leaves some out, and draws none of the others anew. */
const drawn = new WeakMap<Preorder, { words: Words; acts: PreorderActs; row: BoardRowView }>();

export function sectionsOf(
  lists: PreorderLists,
  words: Words,
  acts: PreorderActs,
): Record<'coming' | 'shelf', BoardSection[]> {
  const { t } = words;
  const section = (
    key: string,
    title: string,
    rows: readonly Preorder[],
    draw: typeof comingRow,
  ): BoardSection => ({
    key,
    title,
    rows: rows.map((each) => {
      const known = drawn.get(each);
      // The row holds texts from `words` and callbacks from `acts`, so both must be the same
      // objects as before. `draw` needs no check: the list depends on the preorder alone, so the
      // same object always gets the same row function.
      if (known?.words === words && known.acts === acts) return known.row;
      const row = draw(each, words, acts);
      drawn.set(each, { words, acts, row });
      return row;
    }),
  });
  const coming = (key: 'late' | 'come' | 'waiting') =>
    section(key, t(`preorderBoard.list.${key}`), lists[key], comingRow);
  const ended = (status: Preorder['status']) => lists.gone.filter((each) => each.status === status);
  return {
    coming: [coming('late'), coming('come'), coming('waiting')],
    shelf: [
      section('ready', t('titipanBoard.waiting'), lists.ready, readyRow),
      section('action', t('preorderBoard.list.action'), lists.action, actionRow),
      section('short', t('titipanBoard.goneUnpaid'), lists.short, actionRow),
      section('gone', t('titipanBoard.gone'), ended('collected'), shelfRow),
      section('cancelled', t('titipanBoard.cancelled'), ended('cancelled'), shelfRow),
    ],
  };
}
