import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useOnlineStatus } from '../api/online/onlineStatus';
import { preorderBoard } from '../api/preorder/board';
import { useTitipanSettings } from '../api/titipan/useTitipanSettings';
import { I } from '../kit/icons/I';
import { saidNumber } from '../titipan/board/goodsWords';
import type { useWords } from '../titipan/board/useWords';
import { ReturnSheet } from '../titipan/endings/ReturnSheet';
import { useHereAgain } from '../titipan/endings/useHereAgain';
import { ContactSheet } from '../titipan/handover/ContactSheet';
import { GoodsMenu } from '../titipan/handover/GoodsMenu';
import { PayAheadSheet } from '../titipan/handover/PayAheadSheet';
import { paymentsEntry } from '../titipan/handover/paymentsEntry';
import { type News, preorderContact } from './board/contact';
import type { Preorder } from './board/preorder';
import type { PreorderActs } from './board/preorderSections';
import { DateSheet } from './changes/DateSheet';
import { OwnPieceSheet } from './changes/OwnPieceSheet';
import { SplitSheet } from './changes/SplitSheet';
import { SwapSheet, useSwapSizes } from './changes/SwapSheet';
import { CancelSheet } from './endings/CancelSheet';
import { ForfeitSheet } from './endings/ForfeitSheet';
import { UnavailableSheet } from './endings/UnavailableSheet';
import { NotaSheet } from './papers/NotaSheet';
import { printAfterDeposit } from './papers/printNotas';

export type Asked = {
  sheet:
    | 'menu'
    | 'date'
    | 'cancel'
    | 'forfeit'
    | 'unavailable'
    | 'return'
    | 'pay'
    | 'split'
    | 'swap'
    | 'piece'
    | 'nota'
    | 'tell';
  id: string;
  /** What the customer is told of first. */
  news?: News;
  /** What goes back for goods that have left a moment ago: the board may not know of it yet. */
  back?: number;
};

/** What the server has to decide at once, since money or goods of others hang on it. */
const ONLY_LIVE = [
  'payments',
  'unready',
  'date',
  'swap',
  'piece',
  'split',
  'unavailable',
  'forfeit',
  'cancel',
];

/** What can be done with one order, opened from its menu. */
export function PreorderSheets(props: {
  outlet: Outlet;
  asked: Asked;
  preorder: Preorder;
  all: readonly Preorder[];
  words: ReturnType<typeof useWords>;
  acts: PreorderActs;
  onAsk: (sheet: Asked['sheet'], news?: News) => void;
  onClose: () => void;
  onGone: () => void;
  onChoose: (orderId: string) => void;
  onSplit: (orderId: string) => void;
}) {
  const { preorder, all, words, onAsk, onClose, onGone } = props;
  const { t } = words;
  const about = { preorder, words, onClose };
  const { outlet } = props;
  const isAlone = useOnlineStatus() === 'offline' || preorder.isQueued === true;
  const contact = preorderContact(preorder, all, outlet, words, props.asked.news);
  const tell = (news: News) => onAsk('tell', news);
  const settings = useTitipanSettings(outlet.id);
  const sizes = useSwapSizes(preorder).length;
  const hereAgain = useHereAgain(props.onChoose);
  switch (props.asked.sheet) {
    case 'date':
      return <DateSheet {...about} onTell={tell} />;
    case 'swap':
      return <SwapSheet {...about} />;
    case 'piece':
      return <OwnPieceSheet {...about} />;
    case 'cancel':
      return <CancelSheet {...about} outlet={outlet} onGone={onGone} />;
    case 'forfeit':
      return <ForfeitSheet {...about} onGone={onGone} />;
    case 'unavailable':
      return <UnavailableSheet {...about} onTell={tell} />;
    case 'nota':
      return <NotaSheet preorder={preorder} all={all} outlet={outlet} onClose={onClose} />;
    case 'tell':
      return contact && <ContactSheet contact={contact} name={preorder.customer_name} onClose={onClose} />;
    case 'split':
      return (
        <SplitSheet
          {...about}
          onSplit={(id) => {
            onClose();
            props.onSplit(id);
          }}
        />
      );
    case 'pay':
      return (
        <PayAheadSheet
          goods={preorder}
          settings={settings}
          cashStep={preorder.rounding_step}
          onPaid={(amount) => {
            void preorderBoard.refresh(preorder.outlet_id);
            printAfterDeposit(preorder, amount, props.all);
          }}
          onClose={onClose}
        />
      );
    case 'return':
      return <ReturnSheet goods={preorder} back={props.asked.back} words={words} onClose={onClose} />;
    default:
      if (preorder.status === 'collected')
        return (
          <GoodsMenu
            title={`${saidNumber(preorder)} ${preorder.customer_name}`}
            entries={[
              {
                key: 'hereAgain',
                icon: I.RotateCcw,
                label: t('titipanBoard.hereAgain'),
                sub: t(isAlone ? 'paysheet.needsInternet' : 'titipanBoard.hereAgainSub'),
                isOff: isAlone,
                onPress: () => void hereAgain(preorder),
              },
            ]}
            onClose={onClose}
          />
        );
      return (
        <GoodsMenu
          title={`${saidNumber(preorder)} ${preorder.customer_name}`}
          entries={[
            ...(preorder.status !== 'ready'
              ? [
                  {
                    key: 'ready',
                    icon: I.Check,
                    label: t('preorderBoard.hasCome'),
                    onPress: () => {
                      onClose();
                      props.acts.markReady(preorder);
                    },
                  },
                ]
              : []),
            ...(preorder.status === 'ready'
              ? [
                  {
                    key: 'unready',
                    icon: I.RotateCcw,
                    label: t('preorderBoard.notHere'),
                    sub: t('preorderBoard.notHereSub'),
                    onPress: () => {
                      onClose();
                      props.acts.unmark(preorder);
                    },
                  },
                ]
              : []),
            ...(contact
              ? [
                  {
                    key: 'tell',
                    icon: I.Chat,
                    label: t('titipanHandover.tell'),
                    onPress: () => onAsk('tell'),
                  },
                ]
              : []),
            {
              key: 'nota',
              icon: I.Receipt,
              label: t('preorderNota.see'),
              onPress: () => onAsk('nota'),
            },
            ...(preorder.balance_minor > 0 && !preorder.unavailable_at
              ? [
                  {
                    key: 'pay',
                    icon: I.Wallet,
                    label: t('preorderPickup.payAhead'),
                    onPress: () => onAsk('pay'),
                  },
                ]
              : []),
            ...(preorder.paid_minor > 0 ? [paymentsEntry(preorder, t)] : []),
            {
              key: 'date',
              icon: I.Calendar,
              label: t('preorderDate.title'),
              onPress: () => onAsk('date'),
            },
            ...(sizes > 0 && !preorder.unavailable_at
              ? [
                  {
                    key: 'swap',
                    icon: I.Swap,
                    label: t(sizes > 1 ? 'preorderSwap.title' : 'preorderSwap.countTitle'),
                    onPress: () => onAsk('swap'),
                  },
                ]
              : []),
            ...(preorder.lines[0]?.item_id === '' && !preorder.unavailable_at
              ? [
                  {
                    key: 'piece',
                    icon: I.Edit,
                    label: t('preorderPiece.title'),
                    onPress: () => onAsk('piece'),
                  },
                ]
              : []),
            ...(Number(preorder.goods_qty) > 1 && !preorder.unavailable_at
              ? [
                  {
                    key: 'split',
                    icon: I.Split,
                    label: t('preorderSplit.title'),
                    onPress: () => onAsk('split'),
                  },
                ]
              : []),
            ...(preorder.unavailable_at
              ? []
              : [
                  {
                    key: 'unavailable',
                    icon: I.Box,
                    label: t('preorderUnavailable.title'),
                    onPress: () => onAsk('unavailable'),
                  },
                ]),
            ...(preorder.place.forfeit_due
              ? [
                  {
                    key: 'forfeit',
                    icon: I.Wallet,
                    label: t('preorderForfeit.title'),
                    isDanger: true,
                    onPress: () => onAsk('forfeit'),
                  },
                ]
              : []),
            {
              key: 'cancel',
              icon: I.Ban,
              label: t('preorderCancel.title'),
              isDanger: true,
              onPress: () => onAsk('cancel'),
            },
          ].map((entry) =>
            isAlone && ONLY_LIVE.includes(entry.key)
              ? { ...entry, sub: t('paysheet.needsInternet'), isOff: true }
              : entry,
          )}
          onClose={onClose}
        />
      );
  }
}
