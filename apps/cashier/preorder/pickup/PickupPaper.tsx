/*
 * Works out from one chosen order which orders of the same customer can leave, which are ticked,
 * and what the single main button does. PickList changes the ticks, PickupDetails the notes, and
 * both feed the handover. With money due the button opens PayPickup, and with nothing due it hands
 * over directly through handOverAll. A closed order, an unavailable one, or one that is still
 * awaited gets another action instead, such as giving money back, taking a deposit or marking it
 * ready. Ticks and sums are derived on every render, so a refreshed board shows at once.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { oversellAllowed } from '@meradin/domain/stock/oversellAllowed';
import { useLayoutEffect, useState } from 'react';
import { translateApiError } from '../../api/http/translateApiError';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { preorderBoard } from '../../api/preorder/board';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';
import { printsByItself } from '../../payment/afterPayment';
import { needShift } from '../../shift/needShift';
import { GoodsPaper, type GoodsPaperProps } from '../../titipan/board/GoodsPaper';
import { isOpenGoods, leftShort, owedBack } from '../../titipan/board/goods';
import { saidNumber, type Words } from '../../titipan/board/goodsWords';
import { WhoSheet } from '../../titipan/changes/WhoSheet';
import { localPhone } from '../../titipan/handover/localPhone';
import { TakeAhead } from '../../titipan/handover/PayAheadSheet';
import { paperLines } from '../../titipan/handover/paperLines';
import { isOnOtherName, ordersOf, owedDeposit, type Preorder } from '../board/preorder';
import type { PreorderActs } from '../board/preorderSections';
import { printHandoverSlip } from '../papers/printEndings';
import { printAfterDeposit } from '../papers/printNotas';
import { Agreed } from './Agreed';
import { handOverAll, newPickupPress } from './handOverAll';
import { PayPickup } from './PayPickup';
import { PickList } from './PickList';
import { NOTHING_SAID, PickupDetails } from './PickupDetails';
import { pickupSums } from './pickupSums';
import { dueFor } from './planPickup';

const overpaidOf = (preorders: readonly Preorder[]) => preorders.find((each) => owedBack(each) > 0);

/** All that one customer has ordered: what has come is ticked, and one button settles it. */
export function PickupPaper(props: {
  chosen: Preorder;
  /** What else has come for the same customer isn't ticked by itself. */
  isAlone: boolean;
  all: readonly Preorder[];
  words: Words;
  acts: PreorderActs;
  /** Enter in the search presses the blue button. */
  pressMain: { current: (() => void) | undefined };
  back: GoodsPaperProps['back'];
  onMenu: () => void;
  onRefund: () => void;
  onGiveBack: () => void;
  /** With an order that was paid too much for, whose customer still stands here. */
  onGone: (overpaid?: Preorder) => void;
}) {
  const { chosen, isAlone, words, acts } = props;
  const { t } = words;
  const toast = useToast();
  // Holds just what somebody tapped, by order_id. An order that isn't in here follows
  // goesByItself.
  const [picked, pick] = useState<Readonly<Record<string, boolean>>>({});
  // The list as it was when the button was pressed, or null while nobody pays. A board refresh
  // meanwhile doesn't change what is being paid for.
  const [paying, pay] = useState<readonly Preorder[] | null>(null);
  // Made once and kept for as long as this paper is mounted. handOverAll changes it in place, so a
  // second press after a failure knows what has left already.
  const [press] = useState(newPickupPress);
  const [leaving, say] = useState(NOTHING_SAID);
  // The order whose money is being taken without any goods leaving; it needn't be the chosen one.
  const [ahead, payAhead] = useState<Preorder>();
  const [isNaming, setNaming] = useState(false);

  const isOpen = isOpenGoods(chosen);
  const orders = ordersOf(props.all, chosen);
  const own = orders.filter((each) => !isOnOtherName(each, chosen));
  // Whoever holds the goods in their hands knows better than a count that nobody asks for, or can't be read anew.
  const isAnyway = useOnlineStatus() === 'offline' || oversellAllowed(getTillOutlet());
  // Being closed or unavailable rules an order out in any case. isAnyway lifts just the last
  // condition, that the goods are ready, on the shelf or uncounted.
  const canGo = (each: Preorder) =>
    isOpenGoods(each) &&
    !each.unavailable_at &&
    (each.status === 'ready' || each.isOnShelf || each.isUncounted || isAnyway);
  // Orders on another name don't tick themselves, unless such an order is the chosen one and
  // isAlone is set.
  const goesByItself = (each: Preorder) =>
    each.status === 'ready' && (isAlone ? each.order_id === chosen.order_id : own.includes(each));
  // An explicit false has to beat the default, hence ?? and not ||: a ready order that was
  // unticked would otherwise tick itself again. canGo comes first, so a remembered tick lapses
  // once the order can't leave any more.
  const ticked = orders.filter((each) => canGo(each) && (picked[each.order_id] ?? goesByItself(each)));
  // Where nothing leaves yet, people ask what it will come to.
  const later = own.filter(({ unavailable_at }) => !unavailable_at);
  // Compared by order_id, because the list that leaves may be the one kept in paying, whose
  // objects can be older than those of the present board.
  const stayingWithout = (leave: readonly Preorder[]) =>
    later.filter((each) => isOpenGoods(each) && !leave.some(({ order_id }) => order_id === each.order_id));
  // The sums and notes follow the ticks. With nothing ticked they cover everything on the
  // customer's own name that can still come, and for a closed order just that order.
  const shown = !isOpen ? [chosen] : ticked.length > 0 ? ticked : later;
  const awaited = addAmounts(shown.map(({ awaited_minor = 0 }) => awaited_minor));
  // Not rounded, since nobody has said yet whether it is paid in cash.
  const rest = dueFor(ticked, false);

  // Wrapped so that a second press doesn't start a second handover while the first is still
  // running.
  const handOver = useOneAtATime(async () => {
    if (!(await needShift())) return;
    // Nothing is booked yet at this point; PayPickup takes over with the ticked orders.
    if (rest > 0) return pay(ticked);
    try {
      const outcome = await handOverAll(ticked, undefined, press, leaving);
      // Refreshed even if the handover stopped midway, because orders before that point may have
      // left.
      void preorderBoard.refresh(chosen.outlet_id);
      const nota = outcome.kind === 'stopped' ? saidNumber(outcome.at) : ticked.map(saidNumber).join(', ');
      if (outcome.kind === 'stopped') {
        return toast.show(t('titipanHandover.already', { nota }), { tone: 'warn', wrap: true });
      }
      const outlet = getTillOutlet();
      if (outlet && printsByItself()) void printHandoverSlip(ticked, outlet, leaving, stayingWithout(ticked));
      const over = addAmounts(ticked.map(owedBack));
      const amount = fmtIDR(over);
      // What was paid too much is mentioned apart when the handover is queued: with 5.000 over the
      // key is queuedKept, with 0 it is queued. A completed one says done either way.
      const key = outcome.kind !== 'queued' ? 'done' : over > 0 ? 'queuedKept' : 'queued';
      toast.show(t(`titipanHandover.${key}`, { nota, amount }), { tone: 'success', wrap: true });
      // Just a completed handover passes on an overpaid order; after a queued one the paper closes
      // without it.
      props.onGone(outcome.kind === 'done' ? overpaidOf(ticked) : undefined);
    } catch (error) {
      toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
    }
  });

  const takeAhead = (each: Preorder) => void needShift().then((hasShift) => hasShift && payAhead(each));
  // The cases are tried from the top, and the first that fits gives the button. Unavailability of
  // the chosen order comes before the ticks, and the ticks come before deposits and the steps that
  // make an order ready.
  const main = ((): GoodsPaperProps['main'] => {
    if (!isOpen) {
      // Money owed back goes before money still short. With neither, a closed order has no main
      // button at all.
      const [back, short] = [owedBack(chosen), leftShort(chosen)];
      if (back > 0) return { label: t('titipanBoard.giveBack'), amount: back, onPress: props.onGiveBack };
      if (short === 0) return undefined;
      return { label: t('titipanHandover.pay'), amount: short, onPress: () => takeAhead(chosen) };
    }
    if (chosen.unavailable_at !== null) {
      const amount = chosen.paid_minor;
      // With nothing paid the amount is left off, so that the button doesn't read 0.
      return { label: t('titipanBoard.giveBack'), ...(amount > 0 && { amount }), onPress: props.onRefund };
    }
    if (ticked.length > 0) {
      return rest > 0
        ? { label: t('titipanHandover.pay'), amount: rest, onPress: handOver }
        : { label: t('titipanHandover.handOver'), onPress: handOver };
    }
    // Of whatever was ordered in the same go: the customer pays here, not for a row of the board.
    const owing = [chosen, ...own].find((each) => owedDeposit(each) > 0 && !each.isOnShelf);
    // The chosen order is looked at first, then the others on the same name. One that lies on the
    // shelf is skipped, as its money can be taken when it leaves.
    if (owing)
      return {
        label: t('preorderPickup.takeDeposit'),
        amount: owedDeposit(owing),
        // Has to be the order that owes: the sheet, its amount and the printed nota all go by it.
        onPress: () => takeAhead(owing),
      };
    if (chosen.place.late && !chosen.isOnShelf)
      return { label: t('preorderPickup.putOff'), onPress: () => acts.putOff(chosen) };
    // Nobody calls a customer for what isn't there.
    const isMissing = !chosen.isOnShelf && !chosen.isUncounted;
    return {
      label: t(isMissing ? 'preorderBoard.hasCome' : 'preorderBoard.ready'),
      // Both labels lead to the same act; they differ only in what the cashier is told.
      onPress: () => acts.markReady(chosen),
    };
  })();
  // Runs after every render on purpose, without a dependency list: main closes over the present
  // ticks and notes, and Enter would otherwise hand over what was ticked earlier. Without a main
  // button it is set to undefined.
  useLayoutEffect(() => {
    props.pressMain.current = main?.onPress;
  });

  return (
    <>
      <GoodsPaper
        back={props.back}
        onMenu={props.onMenu}
        no={chosen.customer_name}
        state={stateOf(chosen, own, t)}
        who={localPhone(chosen.customer_phone_e164) ?? ''}
        onWho={isOpen && !chosen.isQueued ? () => setNaming(true) : undefined}
        notes={[
          ...new Set(shown.map(({ notes }) => notes)),
          awaited > 0 && t('titipanHandover.awaited', { amount: fmtIDR(awaited) }),
        ].filter((note): note is string => Boolean(note))}
        choice={
          isOpen ? (
            <>
              <PickList
                orders={orders}
                own={own}
                words={words}
                canGo={canGo}
                ticked={ticked}
                onTick={(id, isTicked) => pick((all) => ({ ...all, [id]: isTicked }))}
              />
              {ticked.length > 0 && <PickupDetails leaving={leaving} ticked={ticked} onChange={say} />}
              <Agreed chosen={chosen} words={words} isOne={orders.length === 1} />
            </>
          ) : undefined
        }
        lines={isOpen ? [] : paperLines(chosen, words)}
        {...pickupSums(chosen, { shown, isLater: isOpen && ticked.length === 0 }, t)}
        main={main}
      />
      {isNaming && <WhoSheet goods={chosen} onClose={() => setNaming(false)} />}
      {ahead && (
        <TakeAhead
          goods={ahead}
          amount={leftShort(ahead) || owedDeposit(ahead)}
          cashStep={isOpen ? ahead.rounding_step : 0}
          onPaid={(amount) => {
            void preorderBoard.refresh(chosen.outlet_id);
            // The sheet serves a deposit on an open order as well as the rest of a closed one;
            // this print belongs to the deposit.
            if (isOpen) printAfterDeposit(ahead, amount, props.all);
          }}
          onClose={() => payAhead(undefined)}
        />
      )}
      {paying && (
        <PayPickup
          preorders={paying}
          staying={stayingWithout(paying)}
          leaving={leaving}
          onClose={() => pay(null)}
          onDone={() => {
            // Closing doesn't empty the list for the next line, because paying keeps its value
            // within this render.
            pay(null);
            props.onGone(overpaidOf(paying));
          }}
        />
      )}
    </>
  );
}

/**
 * Gives the one state that matters most, from closed down to not yet there. The caller passes the
 * orders on the customer's own name.
 */
function stateOf(chosen: Preorder, orders: readonly Preorder[], t: Translate): GoodsPaperProps['state'] {
  if (!isOpenGoods(chosen)) {
    const words = [saidNumber(chosen), chosen.status === 'cancelled' && t('titipanBoard.cancelled')];
    return { text: words.filter(Boolean).join(' · '), tone: 'steel' };
  }
  if (chosen.unavailable_at !== null) return { text: t('preorderPickup.unavailable'), tone: 'rose' };
  // Counts over all of those orders, so two ready ones give 2 even where the chosen order itself
  // isn't ready.
  const ready = orders.filter(({ status }) => status === 'ready').length;
  if (ready > 0) return { text: t('preorderPickup.readyTpl', { n: ready }), tone: 'green' };
  if (chosen.isOnShelf) return { text: t('preorderBoard.list.come'), tone: 'green' };
  if (chosen.place.late) return { text: t('preorderBoard.list.late'), tone: 'rose' };
  return { text: t('preorderPickup.notYet'), tone: 'steel' };
}
