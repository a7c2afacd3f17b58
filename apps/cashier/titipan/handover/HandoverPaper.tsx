/*
 * Shows one order as a paper and decides from its status, bags and money what the single main
 * button does. Each render works out the sums, picks the main action and hands it to GoodsPaper
 * with the notes, lines and smaller acts. Money still due opens PayGoods or TakeAhead by way of
 * local state, while an order without a rest is handed over, in part or whole, straight from here.
 * After a pickup, a hand over or a finished PayGoods, onGone tells the parent; a call that fails
 * under the main button's guard ends in a toast instead, and the paper stays.
 */
import { localDate } from '@meradin/domain/schedule/localDate';
import { handoverSums } from '@meradin/domain/titipan/handoverSums';
import { useLayoutEffect, useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { handOverSoon, pickupTitipan, UNDO_MS } from '../../api/titipan/titipanWrites';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useIsSeen } from '../../kit/modal/useIsSeen';
import { useToast } from '../../kit/toast/useToast';
import { getStaffSession } from '../../session/staffSession';
import { needShift } from '../../shift/needShift';
import { lateFor, latestIssue } from '../board/boardRules';
import { GoodsPaper, type GoodsPaperProps } from '../board/GoodsPaper';
import { type Goods, isOpenGoods, leftShort, owedBack, paidFor } from '../board/goods';
import {
  estimateNote,
  isBroken,
  isGoneUnpaid,
  readyWord,
  saidNumber,
  type Words,
  whenWord,
} from '../board/goodsWords';
import { WhoSheet } from '../changes/WhoSheet';
import { tellsBags } from '../intake/refField';
import { ContactSheet } from './ContactSheet';
import { contactOf } from './contact';
import { daysLonger } from './daysLonger';
import { localPhone } from './localPhone';
import { TakeAhead } from './PayAheadSheet';
import { type GoodsPayment, PayGoods } from './PayGoods';
import { paperLines } from './paperLines';
import { paperSums } from './paperSums';
import { useOpenFromBefore } from './useOpenFromBefore';
import { useOverpaid } from './useOverpaid';

/** An order beside the board: what to take from the shelf, what is left to pay, and one button. */
export function HandoverPaper(props: {
  goods: Goods;
  words: Words;
  /** Enter in the search presses the blue button. */
  pressMain: { current: (() => void) | undefined };
  back: GoodsPaperProps['back'];
  onMenu: () => void;
  /** Of goods that are gone, and for which the shop has kept too much. */
  onGiveBack: () => void;
  /** Of goods that nobody has finished: what comes next. */
  next?: { label: string; run: () => void } | undefined;
  /** What was asked for is gone. A button for the rest would look like the end of this hand over. */
  onGone: () => void;
}) {
  const t = useT();
  const toast = useToast();
  const { goods, words, next } = props;
  const { time } = words;
  const nota = saidNumber(goods);
  // With 5 bags of which 2 were collected, 3 are left. With all 5 collected the count below would
  // be 0, and is held at 1.
  const { bags, bags_collected: gone = 0 } = goods;
  // Whoever takes some leaves one for the last visit.
  const left = Math.max(1, bags - gone);
  const isOpen = isOpenGoods(goods);
  // At an open order, rest above zero leads to a payment, and over above zero to giving back or
  // keeping the surplus; with both at zero the goods can simply go.
  const { rest, over } = handoverSums({ total: goods.grand_total_minor, paid: paidFor(goods) });
  /** So many bags leave now and the others stay; null for all that are left. */
  const [some, setSome] = useState<number | null>(null);
  // Non-null opens PayGoods. It is a snapshot taken at the press, and PayGoods replaces it through
  // onChanged when the sum due turns out to be different.
  const [payment, pay] = useState<GoodsPayment | null>(null);
  /** As they were when the button was pressed: the board hears of the payment before the sheet has shown it. */
  const [settling, settle] = useState<Goods | null>(null);
  const [tells, tell] = useState(false);
  const [isNaming, setNaming] = useState(false);
  // Made once for as long as this paper is mounted, so a pickup that failed and is pressed again
  // goes out under the same id and not as a second pickup.
  const [pickupId] = useState(newClientEventId);
  const { giveBack, choice, isKept } = useOverpaid(goods, over, props.onGone);
  const before = useOpenFromBefore(goods);
  const contact = contactOf(goods, { outlet: getTillOutlet()!, time });

  const isSeen = useIsSeen(next?.label, true);
  // Wraps the acts of the main button at an open order: one runs at a time, and whatever it throws
  // is turned into a toast here. The acts below can therefore just throw, and the lines after a
  // failed await, such as onGone, don't run.
  const press = useOneAtATime(async (act: () => unknown) => {
    // The second tap of a finger that meant "ready", where that button stood.
    if (!isSeen()) return;
    try {
      await act();
    } catch (error) {
      toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
    }
  });
  const handSomeOver = async (n: number) => {
    await pickupTitipan(goods, n, pickupId);
    toast.show(t('titipanHandover.someGone', { nota, n }), { tone: 'success' });
    props.onGone();
  };
  const handOver = async () => {
    // It becomes a sale of the shift that runs, also without money.
    if (!(await needShift())) return;
    // Nothing is left to pay when this runs, hence a cash payment of 0. The call gives back the
    // function that undoes the hand over, and the toast offers it for UNDO_MS, the time set beside
    // handOverSoon.
    const undo = await handOverSoon(goods, {
      payment: { method: 'cash', amount: 0 },
      cashier_user_id: getStaffSession()?.staffId,
    });
    toast.show(t('titipanHandover.done', { nota }), {
      tone: 'success',
      ms: UNDO_MS,
      action: { label: t('titipanBoard.undo'), onPress: () => void undo() },
    });
    props.onGone();
  };

  /** What the button says, and what a press does. */
  const main = ((): GoodsPaperProps['main'] => {
    // The first case that fits wins, so their order carries meaning: a next step given by the
    // parent, then goods that are closed, then money due, then a part of the bags, then a plain
    // hand over, and last a surplus.
    if (next) return { label: next.label, onPress: next.run };
    if (!isOpen) {
      // For closed goods a surplus comes before a shortage. If neither is there, main is undefined
      // and the paper has no button.
      const [back, short] = [owedBack(goods), leftShort(goods)];
      if (back > 0) return { label: t('titipanBoard.giveBack'), amount: back, onPress: props.onGiveBack };
      if (short === 0) return undefined;
      // Without a shift nothing is set and no sheet opens. The goods are kept as they are at the
      // press, and TakeAhead gets its amount from that copy.
      const payShort = async () => (await needShift()) && settle(goods);
      return { label: t('titipanHandover.pay'), amount: short, onPress: payShort };
    }
    // Once every bag has left, it is only about money.
    const says = (withBags: string, money: string) => t(goods.isShort ? money : withBags);
    // Stands before the test on some, so a part of the bags is paid for as well: with 20.000 due
    // and 1 of 3 bags chosen, PayGoods opens with due 20.000 and bags 1, and does the pickup
    // itself.
    if (rest > 0) {
      const label = says('titipanHandover.payAndHandOver', 'titipanHandover.pay');
      return { label, amount: rest, onPress: () => press(() => pay({ goods, due: rest, bags: some })) };
    }
    // Reached with nothing left to pay. It also comes before the surplus, which therefore waits
    // until the remaining bags are fetched.
    if (some !== null) {
      const label = t('titipanHandover.handSome', { n: some });
      return { label, onPress: () => press(() => handSomeOver(some)) };
    }
    if (over === 0) {
      const label = says('titipanHandover.handOver', 'titipanHandover.next');
      return { label, onPress: () => press(handOver) };
    }
    // What is left here is a surplus. isKept, from useOverpaid, changes the wording alone; both
    // wordings show the same amount and run the same giveBack.
    const label = isKept
      ? says('titipanHandover.andKeep', 'titipanHandover.keep')
      : says('titipanHandover.andGiveBack', 'titipanBoard.giveBack');
    return { label, amount: over, onPress: () => press(giveBack) };
  })();
  // Has no dependency list on purpose: after each render the ref must hold the action of the
  // button now shown, with the values it closed over. Without a button it holds undefined, so
  // Enter has nothing to run.
  useLayoutEffect(() => {
    props.pressMain.current = main?.onPress;
  });

  const acts: GoodsPaperProps['acts'] = [
    ...(contact ? [{ icon: I.Chat, label: t('titipanHandover.tell'), onPress: () => tell(true) }] : []),
    ...(goods.status === 'ready' && left > 1 && !goods.isShort
      ? [
          {
            icon: I.Bag,
            label: t(some === null ? 'titipanHandover.some' : 'titipanHandover.all'),
            // Switches between a part, starting at 1 bag, and all of them. With 3 left the counter
            // goes up to 2, since max is left - 1; with 1 left there is nothing to split and the
            // act isn't offered.
            onPress: () => setSome(some === null ? 1 : null),
          },
        ]
      : []),
  ];
  return (
    <>
      <GoodsPaper
        back={props.back}
        onMenu={props.onMenu}
        no={nota}
        state={stateOf(goods, words)}
        who={[goods.customer_name, localPhone(goods.customer_phone_e164)].filter(Boolean).join(', ')}
        onWho={isOpen && !goods.isQueued ? () => setNaming(true) : undefined}
        vehicle={
          words.isVehicle && goods.ref_label
            ? { plate: goods.ref_label, about: goods.item_desc ?? '' }
            : undefined
        }
        take={
          isOpen && !goods.isShort && tellsBags(bags, words.hasBags !== false, getTillOutlet())
            ? {
                count: some ?? left,
                word: t('titipanHandover.bags', { n: some ?? left }),
                detail: gone > 0 || some !== null ? t('titipanHandover.ofBags', { n: bags }) : undefined,
                ...(some !== null && { onCount: setSome, max: left - 1 }),
              }
            : undefined
        }
        acts={acts}
        choice={goods.status === 'ready' && over > 0 && some === null ? choice : undefined}
        notes={[...notesOf(goods, words), ...before]}
        lines={paperLines(goods, words)}
        {...paperSums(goods, t)}
        main={main}
      />
      {payment && (
        <PayGoods
          payment={payment}
          onChanged={pay}
          onClose={() => pay(null)}
          onDone={() => {
            // Closes the payment sheet before the parent hears that the order is done.
            pay(null);
            props.onGone();
          }}
        />
      )}
      {settling && <TakeAhead goods={settling} amount={leftShort(settling)} onClose={() => settle(null)} />}
      {isNaming && <WhoSheet goods={goods} onClose={() => setNaming(false)} />}
      {tells && contact && (
        <ContactSheet contact={contact} name={goods.customer_name} onClose={() => tell(false)} />
      )}
    </>
  );
}

function stateOf(goods: Goods, words: Words): GoodsPaperProps['state'] {
  const { t, time } = words;
  // Of a nota from before, the move into this till says nothing.
  const isFromBefore = goods.pindahan && goods.status === 'ready';
  const since = isFromBefore ? readyWord(goods, words) : whenWord(goods.status_changed_at, words);
  // A queued order reads as queued whatever its status says. Further down, isGoneUnpaid is asked
  // before "ready", so goods that left without being paid for aren't shown as waiting on the
  // shelf.
  if (goods.isQueued) return { text: t('titipanHandover.state.queued'), tone: 'gold' };
  if (goods.status === 'collected')
    return { text: t('titipanHandover.state.collected', { since }), tone: 'steel' };
  if (goods.status === 'cancelled')
    return { text: t('titipanHandover.state.cancelled', { since }), tone: 'rose' };
  if (isGoneUnpaid(goods)) return { text: t('titipanBoard.goneUnpaid'), tone: 'rose' };
  if (goods.status === 'ready') {
    const isLate = lateFor(goods, time) > 0;
    return { text: t('titipanHandover.state.ready', { since }), tone: isLate ? 'rose' : 'green' };
  }
  // Whatever matched nothing above is still being worked on, so the paper names the time it is
  // promised for, in rose once isBroken holds.
  const when = readyWord(goods, words);
  const tone = isBroken(goods, time) ? 'rose' : 'steel';
  return { text: t('titipanHandover.state.promised', { when }), tone };
}

/** What whoever hands the goods over has to know. */
function notesOf(goods: Goods, words: Words): string[] {
  const { t, locale, time } = words;
  const { pindahan, legacy_number: legacy } = goods;
  // The day is counted at the shop's offset, not in UTC: created at 18:00 UTC with an offset of
  // 420 minutes, it is already the next day.
  const movedIn = localDate(Date.parse(goods.created_at), time.offsetMin);
  const issue = latestIssue(goods.issues);
  const longer = daysLonger(goods, time);
  // Every entry is either a text or something falsy, and the filter at the end drops the latter:
  // an awaited amount of 0, an empty join or a missing issue leaves no blank note. The order here
  // is the order of the notes.
  return [
    issue && [t(`titipanIssue.kind.${issue.kind}`), issue.note].filter(Boolean).join(': '),
    estimateNote(goods, words),
    longer > 0 && t('titipanHandover.longerTpl', { n: longer }),
    pindahan && legacy && t('pindahan.moved.on', { legacy, day: dayLabel(movedIn, locale) }),
    !words.isVehicle && [goods.item_desc, goods.ref_label].filter(Boolean).join(', '),
    goods.notes,
    goods.awaited_minor &&
      !goods.hasUnsentMoney &&
      t('titipanHandover.awaited', { amount: fmtIDR(goods.awaited_minor) }),
    goods.refused?.length && t('titipanHandover.refusedMoney'),
  ].filter((note): note is string => Boolean(note));
}
