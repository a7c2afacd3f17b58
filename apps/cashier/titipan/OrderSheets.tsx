import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanWorkers } from '@meradin/wire/titipan/titipanBlock';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { fmtIDR } from '../kit/format/money';
import { I } from '../kit/icons/I';
import { useServiceStaff } from '../service/people/useServiceStaff';
import { useGuarded } from '../session/approval/useGuarded';
import { canCloseUnclaimed } from './board/boardRules';
import { type Goods, isOpenGoods, owedBack } from './board/goods';
import { saidNumber, type Words } from './board/goodsWords';
import { WorkersSheet } from './board/WorkersSheet';
import { EditSheet } from './changes/EditSheet';
import { EstimateSheet } from './changes/EstimateSheet';
import { IssueSheet } from './changes/IssueSheet';
import { CancelSheet } from './endings/CancelSheet';
import { ReturnSheet } from './endings/ReturnSheet';
import { UnclaimedSheet } from './endings/UnclaimedSheet';
import { canBeHereAgain, hereAgainEntry, useHereAgain } from './endings/useHereAgain';
import { GoodsMenu, type MenuEntry } from './handover/GoodsMenu';
import { PayAheadSheet } from './handover/PayAheadSheet';
import { paymentsEntry } from './handover/paymentsEntry';
import { useReprint } from './papers/useReprint';

const SHEETS = ['pay', 'workers', 'edit', 'estimate', 'issue', 'return', 'unclaimed', 'cancel'] as const;
export type OrderSheet = 'menu' | (typeof SHEETS)[number];
/** What can still be done once the goods are gone. */
const AFTERWARDS: readonly OrderSheet[] = ['menu', 'issue', 'return'];

/** What is done with an order now and then, behind its menu. */
export function OrderSheets(props: {
  goods: Goods;
  words: Words;
  outlet: Outlet;
  settings: TitipanSettings | null;
  open: OrderSheet | null;
  onOpen: (sheet: OrderSheet | null) => void;
  onWorkers: (workers: TitipanWorkers) => void;
  /** It was called ready, and has to be worked on. */
  onNotReady: () => void;
  /** It is off the board. */
  onGone: () => void;
  /** It is on the board again, as this order. */
  onStanding: (orderId: string) => void;
}) {
  const { goods, words, outlet, settings, open, onOpen, onGone } = props;
  const { t, time } = words;
  const team = useServiceStaff();
  const { isOffered: mayReprice } = useGuarded('titipan.order.reprice');
  const { isOffered: mayCancel } = useGuarded('titipan.order.cancel');
  const reprint = useReprint(outlet, settings);
  const hereAgain = useHereAgain(props.onStanding);
  const onClose = () => onOpen(null);
  const title = `${saidNumber(goods)} ${goods.customer_name}`;
  const about = { goods, words, onClose };

  // Somebody else may have ended it meanwhile.
  switch (open && (isOpenGoods(goods) || AFTERWARDS.includes(open)) ? open : null) {
    case 'menu':
      return <GoodsMenu title={title} entries={entries()} onClose={onClose} />;
    case 'pay':
      return <PayAheadSheet goods={goods} settings={settings} onClose={onClose} />;
    case 'workers':
      return (
        <WorkersSheet
          title={title}
          workers={goods.people ?? []}
          label={t('titipanWorker.save')}
          onPick={props.onWorkers}
          onClose={onClose}
        />
      );
    case 'edit':
      return <EditSheet {...about} settings={settings} onEstimate={() => onOpen('estimate')} />;
    case 'estimate':
      return <EstimateSheet {...about} />;
    case 'issue':
      return <IssueSheet {...about} />;
    case 'return':
      return <ReturnSheet {...about} />;
    case 'unclaimed':
      return <UnclaimedSheet {...about} onGone={onGone} />;
    case 'cancel':
      return <CancelSheet {...about} onGone={onGone} />;
    default:
      return null;
  }

  function entries(): MenuEntry[] {
    const isOpen = isOpenGoods(goods);
    // Only the server can change it, and it has to know of it first.
    const isKnown = isOpen && !goods.isQueued;
    const isThere = isKnown && !goods.isShort;
    const { estimate, bags, bags_collected: gone = 0 } = goods;
    // What has left can't come back as it was, and nobody can return money that isn't booked.
    const whyKept =
      gone > 0
        ? t('titipanBoard.partial', { n: gone, bags })
        : goods.hasUnsentMoney || goods.awaited_minor || goods.refused?.length
          ? t('titipanCancel.unsent')
          : undefined;
    // Whoever weighs knows the price; others may have to look first.
    const isLookedAt = !goods.lines.some(({ measured_grams }) => measured_grams);
    const entry = (key: OrderSheet, when: boolean, look: Omit<MenuEntry, 'key' | 'onPress'>): MenuEntry[] =>
      when ? [{ key, ...look, onPress: () => onOpen(key) }] : [];
    return [
      ...entry('pay', isOpen && goods.balance_minor > 0, {
        icon: I.Cash,
        label: t('titipanBoard.menu.pay'),
        sub: t('titipanBoard.menu.payOwed', { amount: fmtIDR(goods.balance_minor) }),
      }),
      ...(isKnown && goods.paid_minor > 0 ? [paymentsEntry(goods, t)] : []),
      ...entry('return', !isOpen && owedBack(goods) > 0, {
        icon: I.Cash,
        label: t('titipanHandover.giveBackTitle'),
        sub: fmtIDR(owedBack(goods)),
      }),
      // A nota of goods that aren't here any more would promise them.
      ...(goods.status === 'cancelled'
        ? []
        : [
            {
              key: 'reprint',
              icon: I.Print,
              label: t('titipanPrinted.again'),
              onPress: () => void reprint(goods),
            },
          ]),
      ...(goods.status === 'ready' && !goods.isShort
        ? [
            {
              key: 'notReady',
              icon: I.RotateCcw,
              label: t('titipanBoard.notReady'),
              sub: t('titipanBoard.notReadySub'),
              onPress: props.onNotReady,
            },
          ]
        : []),
      ...(canBeHereAgain(goods) || (isThere && gone > 0) ? [hereAgainEntry(goods, t, hereAgain)] : []),
      // Also of what has left: the rest may be for something that nobody got.
      ...entry('edit', isKnown && mayReprice, { icon: I.Edit, label: t('titipanEdit.title') }),
      ...entry('estimate', isThere && isLookedAt && mayReprice, {
        icon: I.Wrench,
        label: t('titipanEstimate.title'),
        sub: estimate && fmtIDR(estimate.total_minor),
      }),
      ...entry('workers', ['started', 'ready'].includes(goods.status) && team.working.length > 0, {
        icon: I.User,
        label: t('titipanWorker.title'),
        sub: goods.people?.map(({ name }) => name).join(' + '),
      }),
      ...entry('issue', isKnown || goods.status === 'collected', {
        icon: I.AlertTri,
        label: t('titipanIssue.title'),
      }),
      ...entry('unclaimed', isThere && mayCancel && canCloseUnclaimed(goods, settings, time.now), {
        icon: I.Box,
        label: t('titipanUnclaimed.title'),
        isDanger: true,
      }),
      ...entry('cancel', isThere && mayCancel, {
        icon: I.Ban,
        label: t('titipanCancel.title'),
        isDanger: true,
        ...(whyKept && { sub: whyKept, isOff: true }),
      }),
    ];
  }
}
