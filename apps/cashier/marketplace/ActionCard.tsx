/*
 * Draws an order that needs an answer: the time left, the task in words and, where there is one, a
 * button to the platform's seller center. The same file decides whose task it is, which the list
 * of actions uses to form its groups and to pick the first tab.
 */
import type { MarketplaceOrder } from '@meradin/wire/marketplace/marketplaceOrders';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { CountdownPill } from './CountdownPill';
import { OrderCard } from './OrderCard';
import { openSellerCenter, usePlatformName } from './platforms';

/** Whoever packs does these; the others are the owner's. */
const PACKERS: readonly MarketplaceOrder['action'][] = ['arrange_pickup', 'hold_packing'];
/**
 * A missing or unlisted action gives false, so such an order lands in the owner's group.
 */
export const isForPacker = ({ action }: MarketplaceOrder): boolean => PACKERS.includes(action);

/** An order that stands still until somebody answers the marketplace. */
export function ActionCard({ order, now }: { order: MarketplaceOrder; now: number }) {
  const t = useT();
  const nameOf = usePlatformName();
  // May be empty for a platform; the card then has no button.
  const open = openSellerCenter(order.platform);
  const platform = nameOf(order.platform);
  return (
    <OrderCard
      order={order}
      lead={<CountdownPill order={order} now={now} />}
      task={t(`mkord.act.${order.action ?? 'other'}`, { platform })}
      foot={
        open && (
          <GhostButton icon={I.Globe} onPress={open}>
            {t('mkord.act.open', { platform })}
          </GhostButton>
        )
      }
    />
  );
}
