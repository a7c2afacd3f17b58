import { getPairing } from '../../api/device/pairing';
import { translateApiError } from '../../api/http/translateApiError';
import { currentStatus } from '../../api/online/onlineStatus';
import { keepDiscountApproval } from '../../api/promo/discountApprovals';
import { newClientEventId } from '../../api/write/clientEventId';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import type { CartLine } from '../../order/cartLine';
import type { LineApproval } from '../../order/serviceLine';
import { askManager } from '../../session/approval/askManager';
import { decidedStatus } from '../../session/approval/askServer';
import { useCapMode } from '../../session/permissions/useCan';
import { useSession } from '../../session/SessionContext';

export type PricedWork = Pick<
  CartLine,
  'name' | 'price' | 'optionsPerUnit' | 'minPrice' | 'minPriceApproval' | 'paketUse'
>;

/**
 * By how much something is sold below what it costs at least, if anything; its options don't make up for that. What a
 * session pays for was sold with it.
 */
export const belowLowest = ({ price, optionsPerUnit = 0, minPrice, paketUse }: PricedWork): number =>
  minPrice === undefined || paketUse ? 0 : Math.max(0, minPrice - (price - optionsPerUnit));

/** The server wants to see the PIN itself, as soon as it can. */
const countsNow = (word: LineApproval | undefined): boolean =>
  word !== undefined && (word.id !== undefined || currentStatus() !== 'online');

/** Sold for less than it costs at least, and nobody has agreed to that yet. */
export const needsWordNow = (line: PricedWork): boolean =>
  belowLowest(line) > 0 && !countsNow(line.minPriceApproval);

/** What costs “from” a price needs somebody’s word for less. The server keeps it until the customer has paid. */
export function useLowPrice() {
  const t = useT();
  const toast = useToast();
  const staffId = useSession({ optional: true })?.session.staffId;
  const mode = useCapMode('sales.discount.over_threshold');
  const isFree = mode === 'allow' || mode === 'self_pin';
  return {
    isFree,
    /** Who agrees to it, and null where nobody does. */
    async ask(line: PricedWork): Promise<LineApproval | null> {
      const { name, minPrice = 0 } = line;
      const least = fmtIDR(minPrice);
      if (mode === 'deny') {
        toast.show(t('lowPrice.blockedTpl', { name, price: least }), { tone: 'danger' });
        return null;
      }
      const amount = belowLowest(line);
      // Whoever may do it alone may be gone when it is paid.
      const own = isFree && staffId ? { userId: staffId, token: '' } : null;
      const pin =
        own ??
        (await askManager({
          title: t('lowPrice.askTpl', { name, price: fmtIDR(minPrice - amount) }),
          subtitle: t('lowPrice.leastTpl', { price: least }),
          capability: 'sales.discount.over_threshold',
        }));
      if (!pin) return null;
      if (!pin.token && !own) return { approverId: pin.userId };
      try {
        const kept = await keepDiscountApproval({
          client_event_id: newClientEventId(),
          outlet_id: getPairing()?.outletId ?? '',
          override_token: pin.token,
          amount,
          base: minPrice,
        });
        return { id: kept.discount_approval_id, approverId: kept.approver_user_id };
      } catch (error) {
        // Nobody has decided anything: the device keeps it by itself.
        if (decidedStatus(error) === null) return { approverId: pin.userId };
        toast.show(translateApiError(error, t, 'error.generic'), { tone: 'danger', wrap: true });
        return null;
      }
    },
  };
}
