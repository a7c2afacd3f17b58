import { localDate } from '@meradin/domain/schedule/localDate';
import { bagsLeft, handoverSums } from '@meradin/domain/titipan/handoverSums';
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
import { refundedRow, rowsBetween } from '../board/sumsBetween';
import { WhoSheet } from '../changes/WhoSheet';
import { tellsBags } from '../intake/refField';
import { ContactSheet } from './ContactSheet';
import { contactOf } from './contact';
import { daysLonger } from './daysLonger';
import { localPhone } from './localPhone';
import { TakeAhead } from './PayAheadSheet';
import { type GoodsPayment, PayGoods } from './PayGoods';
import { paperLines } from './paperLines';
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
  const left = bagsLeft(goods);
  const isOpen = isOpenGoods(goods);
  const { rest, over, paid, total } = handoverSums({
    total: goods.grand_total_minor,
    paid: paidFor(goods),
  });
  const [some, setSome] = useState<number | null>(null);
  const [payment, pay] = useState<GoodsPayment | null>(null);
  /** As they were when the button was pressed: the board hears of the payment before the sheet has shown it. */
  const [settling, settle] = useState<Goods | null>(null);
  const [tells, tell] = useState(false);
  const [isNaming, setNaming] = useState(false);
  const [pickupId] = useState(newClientEventId);
  const { giveBack, choice, isKept } = useOverpaid(goods, over, props.onGone);
  const before = useOpenFromBefore(goods);
  const contact = contactOf(goods, { outlet: getTillOutlet()!, time });

  const isSeen = useIsSeen(next?.label, true);
  const handOver = useOneAtATime(async () => {
    // The second tap of a finger that meant "ready", where that button stood.
    if (!isSeen()) return;
    if (rest > 0) return pay({ goods, due: rest, bags: some });
    // It becomes a sale of the shift that runs, also without money.
    if (some === null && !(await needShift())) return;
    try {
      if (some !== null) {
        await pickupTitipan(goods, some, pickupId);
        toast.show(t('titipanHandover.someGone', { nota, n: some }), { tone: 'success' });
        return props.onGone();
      }
      if (over > 0) return await giveBack();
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
    } catch (error) {
      toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
    }
  });

  const acts: GoodsPaperProps['acts'] = [
    ...(contact ? [{ icon: I.Chat, label: t('titipanHandover.tell'), onPress: () => tell(true) }] : []),
    ...(goods.status === 'ready' && left > 1 && !goods.isShort
      ? [
          {
            icon: I.Bag,
            label: t(some === null ? 'titipanHandover.some' : 'titipanHandover.all'),
            onPress: () => setSome(some === null ? 1 : null),
          },
        ]
      : []),
  ];
  const gone = goods.bags_collected ?? 0;
  const kept = isOpen ? 0 : owedBack(goods);
  const short = leftShort(goods);
  // Owed on account it is settled here, and paid with the member's other debts.
  const owed = isOpen ? 0 : (goods.on_account_minor ?? 0);
  const payShort = () => void needShift().then((hasShift) => hasShift && settle(goods));
  const main = ((): GoodsPaperProps['main'] => {
    if (kept > 0) return { label: t('titipanBoard.giveBack'), amount: kept, onPress: props.onGiveBack };
    if (short > 0) return { label: t('titipanHandover.pay'), amount: short, onPress: payShort };
    if (!isOpen) return undefined;
    if (next) return { label: next.label, onPress: next.run };
    if (rest > 0)
      return {
        label: t(goods.isShort ? 'titipanHandover.pay' : 'titipanHandover.payAndHandOver'),
        amount: rest,
        onPress: handOver,
      };
    if (over > 0 && some === null) {
      const gives = goods.isShort ? 'titipanBoard.giveBack' : 'titipanHandover.andGiveBack';
      const keeps = goods.isShort ? 'titipanHandover.keep' : 'titipanHandover.andKeep';
      return { label: t(isKept ? keeps : gives), amount: over, onPress: handOver };
    }
    const label =
      some === null
        ? t(goods.isShort ? 'titipanHandover.next' : 'titipanHandover.handOver')
        : t('titipanHandover.handSome', { n: some });
    return { label, onPress: handOver };
  })();
  useLayoutEffect(() => {
    props.pressMain.current = main?.onPress;
  });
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
          isOpen && !goods.isShort && tellsBags(goods.bags, words.hasBags !== false, getTillOutlet())
            ? {
                count: some ?? left,
                word: t('titipanHandover.bags', { n: some ?? left }),
                detail:
                  gone > 0 || some !== null ? t('titipanHandover.ofBags', { n: goods.bags }) : undefined,
                ...(some !== null && { onCount: setSome, max: left - 1 }),
              }
            : undefined
        }
        acts={acts}
        choice={isOpen && over > 0 && some === null && goods.status === 'ready' ? choice : undefined}
        notes={[...notesOf(goods, words), ...before]}
        lines={paperLines(goods, words)}
        sums={[
          ...rowsBetween(goods, t),
          // After a refund, what is left of their payment says nothing beside the total.
          ...(paid + kept > 0 && !(kept > 0 && paid < total)
            ? [
                { label: t('titipanHandover.total'), amount: total },
                // What the shop keeps for them is paid, too, until they have it back.
                { label: t('titipanHandover.paid'), amount: paid + kept - owed },
              ]
            : []),
          ...refundedRow(goods, t),
        ]}
        total={
          over + kept > 0
            ? { label: t('titipanHandover.over'), amount: over || kept }
            : owed > 0
              ? { label: t('titipanBoard.onAccount'), amount: owed }
              : { label: t(paid > 0 ? 'titipanHandover.rest' : 'titipanHandover.total'), amount: rest }
        }
        main={main}
      />
      {payment && (
        <PayGoods
          payment={payment}
          onChanged={pay}
          onClose={() => pay(null)}
          onDone={() => {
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
  const when = readyWord(goods, words);
  const tone = isBroken(goods, time) ? 'rose' : 'steel';
  return { text: t('titipanHandover.state.promised', { when }), tone };
}

/** What whoever hands the goods over has to know. */
function notesOf(goods: Goods, words: Words): string[] {
  const { t, locale, time } = words;
  const { pindahan, legacy_number: legacy } = goods;
  const movedIn = localDate(Date.parse(goods.created_at), time.offsetMin);
  const issue = latestIssue(goods.issues);
  const longer = daysLonger(goods, time);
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
