/*
 * Builds the list of actions for one order and draws it through GoodsMenu. An open order gets
 * entries chosen from its status, quantities, money and place; a closed one gets a single entry
 * from hereAgainEntry. An entry either acts at once through the acts or asks the parent for a
 * sheet by its key. Just before drawing, entries that need the server are switched off while the
 * till is offline.
 */
import { useOnlineStatus } from '../api/online/onlineStatus';
import { I, type IconComponent } from '../kit/icons/I';
import { isOpenGoods } from '../titipan/board/goods';
import { saidNumber, type Words } from '../titipan/board/goodsWords';
import { hereAgainEntry, useHereAgain } from '../titipan/endings/useHereAgain';
import { GoodsMenu, type MenuEntry } from '../titipan/handover/GoodsMenu';
import { paymentsEntry } from '../titipan/handover/paymentsEntry';
import type { Preorder } from './board/preorder';
import type { PreorderActs } from './board/preorderSections';
import { useSwapSizes } from './changes/SwapSheet';

/** A sheet that the menu leads to. */
export type PreorderSheet =
  'date' | 'cancel' | 'forfeit' | 'unavailable' | 'pay' | 'split' | 'swap' | 'piece' | 'nota' | 'tell';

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
  'hereAgain',
];

/** What can be done with one order. */
export function PreorderMenu(props: {
  preorder: Preorder;
  words: Words;
  acts: PreorderActs;
  canTell: boolean;
  onAsk: (sheet: PreorderSheet) => void;
  onClose: () => void;
  onChoose: (orderId: string) => void;
}) {
  const { preorder, acts, onAsk } = props;
  const { t } = props.words;
  // An order that is still queued counts as offline even when the till has a connection, so its
  // ONLY_LIVE entries are off too.
  const isAlone = useOnlineStatus() === 'offline' || preorder.isQueued === true;
  const sizes = useSwapSizes(preorder).length;
  const hereAgain = useHereAgain(props.onChoose);
  // Once unavailable_at is set, paying ahead, swapping, naming the piece, splitting and marking as
  // unavailable all drop out, and a part on the shelf no longer offers "unready".
  const canCome = !preorder.unavailable_at;
  /** Perhaps a part of it only, which nobody else can buy. */
  const isKept = preorder.status === 'ready' || (canCome && Number(preorder.goods_ready_qty) > 0);
  const to = (key: PreorderSheet, icon: IconComponent, label: string): MenuEntry => ({
    key,
    icon,
    label,
    onPress: () => onAsk(key),
  });

  // The order here is the order on screen, and false stands for an entry that doesn't apply. A
  // received order with 1 of 2 pieces on the shelf gets both "ready" and "unready": the rest may
  // still come, and the kept piece can be released.
  const ofOpen = (): (MenuEntry | false)[] => [
    preorder.status !== 'ready' && {
      key: 'ready',
      icon: I.Check,
      label: t('preorderBoard.hasCome'),
      onPress: () => acts.markReady(preorder),
    },
    isKept && {
      key: 'unready',
      icon: I.RotateCcw,
      label: t('preorderBoard.notHere'),
      sub: t('preorderBoard.notHereSub'),
      onPress: () => acts.unmark(preorder),
    },
    props.canTell && to('tell', I.Chat, t('titipanHandover.tell')),
    to('nota', I.Receipt, t('preorderNota.see')),
    canCome && preorder.balance_minor > 0 && to('pay', I.Wallet, t('preorderPickup.payAhead')),
    preorder.paid_minor > 0 && paymentsEntry(preorder, t),
    to('date', I.Calendar, t('preorderDate.title')),
    canCome &&
      sizes > 0 &&
      to('swap', I.Swap, t(sizes > 1 ? 'preorderSwap.title' : 'preorderSwap.countTitle')),
    canCome && preorder.lines[0]?.item_id === '' && to('piece', I.Edit, t('preorderPiece.title')),
    canCome && Number(preorder.goods_qty) > 1 && to('split', I.Split, t('preorderSplit.title')),
    canCome && to('unavailable', I.Box, t('preorderUnavailable.title')),
    preorder.place.forfeit_due && {
      ...to('forfeit', I.Wallet, t('preorderForfeit.title')),
      isDanger: true,
    },
    { ...to('cancel', I.Ban, t('preorderCancel.title')), isDanger: true },
  ];

  // The filter must come before the map in the JSX below, which reads entry.key. There, an entry
  // that is switched off stays visible, with the need for internet as its sub text in place of its
  // own.
  const entries = (isOpenGoods(preorder) ? ofOpen() : [hereAgainEntry(preorder, t, hereAgain)]).filter(
    (entry) => entry !== false,
  );
  return (
    <GoodsMenu
      title={`${saidNumber(preorder)} ${preorder.customer_name}`}
      entries={entries.map((entry) =>
        isAlone && ONLY_LIVE.includes(entry.key)
          ? { ...entry, sub: t('paysheet.needsInternet'), isOff: true }
          : entry,
      )}
      onClose={props.onClose}
    />
  );
}
