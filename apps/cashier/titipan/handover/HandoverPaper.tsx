import { localDate } from '@meradin/domain/schedule/localDate';
import { bagsLeft, handoverSums } from '@meradin/domain/titipan/handoverSums';
import type { HandBack } from '@meradin/wire/titipan/titipan';
import { useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { refreshTitipanBoard } from '../../api/titipan/board';
import { collectTitipan, handOverSoon, pickupTitipan, UNDO_MS } from '../../api/titipan/titipanWrites';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { SelectChip } from '../../kit/controls/SelectChip';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useIsSeen } from '../../kit/modal/useIsSeen';
import { useToast } from '../../kit/toast/useToast';
import { receiptActions } from '../../payment/receiptActions';
import { askManager } from '../../session/approval/askManager';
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
import { rowsBetween } from '../board/sumsBetween';
import { WhoSheet } from '../changes/WhoSheet';
import { TransferReference, wayOf } from '../endings/HandBackWay';
import { ContactSheet } from './ContactSheet';
import { contactOf } from './contact';
import { localPhone } from './localPhone';
import { TakeAhead } from './PayAheadSheet';
import { type GoodsPayment, PayGoods } from './PayGoods';
import { paperLines } from './paperLines';

const NO_MONEY = { payment: { method: 'cash', amount: 0 } };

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
  /** They are gone. */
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
  const [way, setWay] = useState<HandBack['method']>('kept');
  const [reference, setReference] = useState('');
  const [payment, pay] = useState<GoodsPayment | null>(null);
  /** As they were when the button was pressed: the board hears of the payment before the sheet has shown it. */
  const [settling, settle] = useState<Goods | null>(null);
  const [tells, tell] = useState(false);
  const [isNaming, setNaming] = useState(false);
  const [ids, setIds] = useState(() => ({ collect: newClientEventId(), pickup: newClientEventId() }));
  const contact = contactOf(goods, { outlet: getTillOutlet()!, time });

  const fail = (error: unknown) =>
    toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });

  const isSeen = useIsSeen(next?.label, true);
  const handOver = useOneAtATime(async () => {
    // The second tap of a finger that meant "ready", where that button stood.
    if (!isSeen()) return;
    if (rest > 0) return pay({ goods, due: rest, bags: some });
    // It becomes a sale of the shift that runs, also without money.
    if (some === null && !(await needShift())) return;
    try {
      if (some !== null) {
        await pickupTitipan(goods, some, ids.pickup);
        toast.show(t('titipanHandover.someGone', { nota, n: some }), { tone: 'success' });
        setIds((all) => ({ ...all, pickup: newClientEventId() }));
        return setSome(null);
      }
      if (over > 0) return await giveBack();
      const undo = await handOverSoon(goods, {
        ...NO_MONEY,
        cashier_user_id: getStaffSession()?.staffId,
      });
      toast.show(t('titipanHandover.done', { nota }), {
        tone: 'success',
        ms: UNDO_MS,
        action: { label: t('titipanBoard.undo'), onPress: () => void undo() },
      });
      props.onGone();
    } catch (error) {
      fail(error);
    }
  });

  async function giveBack(): Promise<void> {
    const amount = fmtIDR(over);
    const approval =
      way === 'kept'
        ? null
        : await askManager({
            title: t('titipanHandover.giveBackTitle'),
            subtitle: t('titipanHandover.giveBackOf', { nota, amount }),
          });
    if (way !== 'kept' && !approval) return;
    const outcome = await collectTitipan(
      goods,
      {
        ...NO_MONEY,
        hand_back: way === 'kept' ? { method: way } : wayOf({ method: way, reference }),
        cashier_user_id: getStaffSession()?.staffId,
        ...(way !== 'kept' && { hand_back_minor: over }),
      },
      { clientEventId: ids.collect, approval: approval?.token },
    );
    void refreshTitipanBoard(goods.outlet_id);
    if (outcome.kind === 'billChanged') {
      const due = fmtIDR(Math.abs(outcome.due));
      toast.show(t('titipanHandover.billChanged', { nota, amount: due }), { tone: 'warn', wrap: true });
      return setIds((all) => ({ ...all, collect: newClientEventId() }));
    }
    if (way === 'cash' && outcome.kind !== 'already') receiptActions.get().kickDrawer?.(ids.collect);
    const isKept = way === 'kept';
    const key = {
      already: 'already',
      queued: isKept ? 'queuedKept' : 'queued',
      done: isKept ? 'doneKept' : 'doneHandBack',
    };
    const text = t(`titipanHandover.${key[outcome.kind]}`, { nota, amount });
    toast.show(text, { tone: outcome.kind === 'already' ? 'warn' : 'success', wrap: true });
    props.onGone();
  }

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
  const ways = ['kept', 'cash', 'manual_transfer'] as const;
  const choice = isOpen && over > 0 && some === null && goods.status === 'ready' && (
    <View style={styles.back}>
      <View role="radiogroup" style={styles.ways}>
        {ways.map((each) => (
          <SelectChip
            key={each}
            label={t(`titipanHandover.way.${each}`)}
            selected={way === each}
            onPress={() => setWay(each)}
            style={styles.way}
          />
        ))}
      </View>
      {way === 'manual_transfer' && <TransferReference value={reference} onChange={setReference} />}
    </View>
  );
  const gone = goods.bags_collected ?? 0;
  const kept = isOpen ? 0 : owedBack(goods);
  const short = leftShort(goods);
  const payShort = () => void needShift().then((hasShift) => hasShift && settle(goods));
  const main = ((): GoodsPaperProps['main'] => {
    if (kept > 0) return { label: t('titipanBoard.giveBack'), amount: kept, onPress: props.onGiveBack };
    if (short > 0) return { label: t('titipanHandover.pay'), amount: short, onPress: payShort };
    if (!isOpen) return undefined;
    if (next) return { label: next.label, onPress: next.run };
    if (rest > 0) return { label: t('titipanHandover.pay'), amount: rest, onPress: handOver };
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
          isOpen && !goods.isShort && words.hasBags !== false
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
        choice={choice || undefined}
        notes={notesOf(goods, words)}
        lines={paperLines(goods, words)}
        sums={[
          ...rowsBetween(goods, t),
          // After a refund, what is left of their payment says nothing beside the total.
          ...(paid + kept > 0 && !(kept > 0 && paid < total)
            ? [
                { label: t('titipanHandover.total'), amount: total },
                // What the shop keeps for them is paid, too, until they have it back.
                { label: t('titipanHandover.paid'), amount: paid + kept },
              ]
            : []),
        ]}
        total={
          over + kept > 0
            ? { label: t('titipanHandover.over'), amount: over || kept }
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
            setSome(null);
            if (payment.bags === null) props.onGone();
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
  return [
    issue && [t(`titipanIssue.kind.${issue.kind}`), issue.note].filter(Boolean).join(': '),
    estimateNote(goods, words),
    pindahan && legacy && t('pindahan.moved.on', { legacy, day: dayLabel(movedIn, locale) }),
    !words.isVehicle && [goods.item_desc, goods.ref_label].filter(Boolean).join(', '),
    goods.notes,
    goods.awaited_minor &&
      !goods.hasUnsentMoney &&
      t('titipanHandover.awaited', { amount: fmtIDR(goods.awaited_minor) }),
    goods.refused?.length && t('titipanHandover.refusedMoney'),
  ].filter((note): note is string => Boolean(note));
}

const styles = StyleSheet.create({
  back: { gap: 8, marginTop: 8 },
  ways: { flexDirection: 'row', gap: 8 },
  way: { flex: 1 },
});
