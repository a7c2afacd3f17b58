import { useEffect, useEffectEvent } from 'react';
import { ackLineCancelRefusal, useLineCancelRefusals } from '../../api/bills/refusedCancels';
import { refreshActiveTabs, whatBecameOf } from '../../api/bills/tabsCache';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import type { LineCancelRefusal } from '../../api/outbox/outcome';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { getCart, useCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { hydrateRolePermissions } from '../../session/permissions/rolePermissions';
import { getOpenSheet, openSheet } from '../sheets';

/** Nobody will have this bill before them again. */
const BILL_CLOSED = 'order_not_open';

/**
 * Tells that lines of this bill stay although they were cancelled, and asks for what it would take. Of another open
 * bill the cashier hears when it is at hand.
 */
export function useRefusedCancels(): void {
  const t = useT();
  const toast = useToast();
  const refusals = useLineCancelRefusals();
  const orderId = useCart((cart) => cart.orderId);
  const outletId = useTillPairing()?.outletId ?? '';

  const handleLineCancelRefusals = useEffectEvent(async (refused: readonly LineCancelRefusal[]) => {
    for (const refusal of refused) {
      ackLineCancelRefusal(refusal.clientEventId);
      // It went with all of its bill.
      if (refusal.code === BILL_CLOSED && (await endOf(refusal)) === 'cancelled') continue;
      toast.show(t(refusalToastKey(refusal), { name: refusal.lineName ?? '' }), {
        tone: 'danger',
        ms: 8000,
        kind: 'mustAct',
      });
    }
    // The till has allowed what the server doesn't: it knows too little of the kitchen, or of the rules.
    await Promise.all([refreshActiveTabs(outletId), hydrateRolePermissions()]);
    for (const refusal of refused) if (askAgain(refusal)) return;
  });

  useEffect(() => {
    const toTell = refusals.filter(
      (refusal) => refusal.code === BILL_CLOSED || refusalIsForCart(refusal, orderId),
    );
    if (toTell.length > 0) void handleLineCancelRefusals(toTell);
  }, [refusals, orderId]);
}

const endOf = async ({ orderId }: LineCancelRefusal) =>
  orderId && (await whatBecameOf(orderId).catch(() => null));

const refusalIsForCart = ({ orderId }: LineCancelRefusal, cartOrderId: string | null): boolean =>
  orderId !== null && cartOrderId !== null && resolveOrderId(orderId) === resolveOrderId(cartOrderId);

function refusalToastKey({ code, nextStep }: Pick<LineCancelRefusal, 'code' | 'nextStep'>): string {
  if (code === BILL_CLOSED) return 'toast.cancelRefusedPaidTpl';
  return nextStep.kind === 'locked' ? 'toast.cancelRefusedTpl' : 'toast.cancelNeedsPinTpl';
}

/** Opens the sheet with what was chosen before, unless the cashier is busy with another one. */
function askAgain({ nextStep, orderItemId, cancelQty, reason }: LineCancelRefusal): boolean {
  const { kind, capability } = nextStep;
  const line = getCart().order.find(({ serverLineId }) => serverLineId === orderItemId);
  if (kind === 'locked' || !capability || !line || getOpenSheet()) return false;
  const refused = { qty: Math.min(cancelQty ?? line.qty, line.qty), reason: reason ?? '' };
  openSheet({ kind: 'cancelLine', line, decision: { kind, capability }, refused });
  return true;
}
