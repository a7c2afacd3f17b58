import { pickName } from '@meradin/domain/catalog/localizedName';
import { useEffect, useEffectEvent, useState } from 'react';
import { onStockRefusal, type StockRefusal } from '../../cart/stockGuard';
import { getCatalog } from '../../catalog/useCatalog';
import { variantLabel } from '../../catalog/variantLabel';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtStock } from '../../kit/format/quantity';
import { useToast } from '../../kit/toast/useToast';
import { weighedUnitOf } from '../../order/weighedUnitOf';
import { AskSheet } from '../../preorder/cart/AskSheet';
import { usePreordersAtHand } from '../../preorder/cart/usePreordersAtHand';
import { useGuarded } from '../../session/approval/useGuarded';
import { requestStockEntry } from '../../shell/stockEntryRequest';

/**
 * Says why something wasn't added. Where customers order ahead, they are asked whether they wait for it. Whoever may
 * answer for the count sets it right, or where nobody can look anew sells it all the same.
 */
export function StockRefusals() {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  usePreordersAtHand();
  const [asked, ask] = useState<Omit<Parameters<typeof AskSheet>[0], 'onClose'>>();
  const guard = useGuarded('inventory.adjust');
  const tell = useEffectEvent((refusal: StockRefusal) => {
    const { item, sizeId, available, held, kept, stale, mayTake, sellAnyway, orderAhead, pressed } = refusal;
    const sizes = getCatalog().variantsOf(item.id);
    const at = sizes.findIndex(({ id }) => id === sizeId);
    const size = sizes.length > 1 && sizes[at] && variantLabel(sizes[at], at, { locale });
    const name = [pickName(item, locale), size].filter(Boolean).join(' ');
    const quantity = (count: number) =>
      fmtStock(count, item.kind === 'weight' ? weighedUnitOf(item) : undefined);
    const what = available > 0 ? 'left' : 'out';
    const how = kept > 0 ? 'KeptTpl' : stale ? 'StaleTpl' : held > 0 ? 'HeldTpl' : 'Tpl';
    const counts = { qty: quantity(available), held: quantity(held), kept: quantity(kept) };
    const reason = t(`retail.stockCap.${what}${how}`, { name, ...counts });
    const isLeftOut = pressed === 'send' && !orderAhead;
    const why = pressed
      ? t(
          `retail.stockCap.${isLeftOut ? (available > 0 ? 'moreLeftOut' : 'leftOut') : `${pressed}Waits`}Tpl`,
          { why: reason },
        )
      : reason;
    const fill = () => requestStockEntry({ itemId: item.id, variantId: sizeId ?? null, returnToSell: true });
    const anyway = t('retail.stockCap.sellAnyway');
    const action = stale
      ? { label: anyway, onPress: () => void guard.run(sellAnyway, { title: anyway, subtitle: reason }) }
      : { label: t('stock.refusal.fillCta'), onPress: fill };
    if (orderAhead) {
      const take = { label: t('preorderCart.takeOne'), onPress: sellAnyway };
      // Goods that customers usually wait for are offered so; others more likely lie on the counter, miscounted.
      // Of what is kept for somebody, the one in the cashier's hand is likely to be theirs.
      const isWaitedFor = item.preorder_enabled === true || kept > 0;
      return ask({
        why,
        item,
        onOrder: orderAhead,
        onTake: mayTake && !isWaitedFor ? sellAnyway : undefined,
        others: [
          ...(mayTake && isWaitedFor ? [take] : []),
          ...(guard.isOffered && !(mayTake && stale) ? [action] : []),
        ],
      });
    }
    // The others are with the kitchen by now, and the next guest's order may have begun.
    if (isLeftOut) return toast.show(why, { tone: 'warn', wrap: true, kind: 'mustAct' });
    if (mayTake) {
      const take = { label: anyway, onPress: sellAnyway };
      return void toast.show(why, { tone: 'warn', ms: 7000, wrap: true, action: take });
    }
    toast.show(guard.isOffered ? why : `${why} · ${t('stock.refusal.askToFill')}`, {
      tone: 'warn',
      ms: 7000,
      wrap: true,
      ...(guard.isOffered && { action }),
    });
  });
  useEffect(() => onStockRefusal((refusal) => tell(refusal)), []);
  return asked ? <AskSheet {...asked} onClose={() => ask(undefined)} /> : null;
}
