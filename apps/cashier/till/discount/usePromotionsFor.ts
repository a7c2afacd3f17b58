import type { Promotion } from '@meradin/wire/promo/promotions';
import { useEffect, useMemo, useState } from 'react';
import { fetchPromotions, usePromotions } from '../../api/promo/promotions';

/**
 * The offers of the business, without those that this customer has had as often as they may: told before the guest
 * hears a total. Without a connection nobody knows, and the payment asks again.
 */
export function usePromotionsFor(customerId: string | undefined): readonly Promotion[] {
  const all = usePromotions();
  const [used, setUsed] = useState<{ customerId: string; ids: ReadonlySet<string> } | null>(null);
  const isAsked = all.some(
    ({ usage_limit_per_customer, archived_at }) => usage_limit_per_customer && !archived_at,
  );
  useEffect(() => {
    if (!customerId || !isAsked) return undefined;
    let isOver = false;
    fetchPromotions(customerId)
      .then((found) => {
        const usedUp = found.filter(({ cap_exhausted }) => cap_exhausted === 'per_customer');
        if (!isOver) setUsed({ customerId, ids: new Set(usedUp.map(({ id }) => id)) });
      })
      .catch(() => undefined);
    return () => {
      isOver = true;
    };
  }, [customerId, isAsked]);
  return useMemo(() => {
    if (!used?.ids.size || used.customerId !== customerId) return all;
    return all.map((promotion) =>
      used.ids.has(promotion.id) ? { ...promotion, cap_exhausted: 'per_customer' as const } : promotion,
    );
  }, [all, used, customerId]);
}
