/*
 * Gathers what one customer has paid ahead (package lots, a membership and a stamp card) and turns
 * each into an action on the current cart. The lots come from useLotsLeft, while the membership
 * and the card are looked up by the customer's id. A button then adds a line, opens the session
 * question for a line that is already there, or sets or clears stampReward in the cart. Handlers
 * that lead to another step call onClose first and go on in a timer. Two refusals in takeReward
 * leave the sheet open, so that the cashier can choose something else.
 */
import { checkinNavShown } from '@meradin/domain/outlet/serviceFeatures';
import { businessToday, daysBetween } from '@meradin/domain/schedule/businessDay';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { clockNow } from '../../api/http/serverClock';
import { newClientEventId } from '../../api/write/clientEventId';
import { addItem } from '../../cart/addItem';
import type { CartCustomer } from '../../cart/cart';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import type { ItemChoice } from '../../cart/newLine';
import { rewardLineFor } from '../../cart/stampReward';
import { useCatalog } from '../../catalog/useCatalog';
import { PaidAheadRow } from '../../customers/book/PaidAheadRow';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useToast } from '../../kit/toast/useToast';
import { memberDay } from '../../membership/members/memberDay';
import { lastDayOf, pickDoorRow } from '../../membership/members/pickDoorRow';
import { useOutletMembers } from '../../membership/members/useOutletMembers';
import { useRenewal } from '../../membership/sale/useRenewal';
import { lineToPay } from '../../packs/offers';
import { PackageRows } from '../../packs/PackageRows';
import { StampRow } from '../../packs/StampRow';
import { useStampCard } from '../../packs/useStampCard';
import { stampsWord, useIsIntake } from '../../titipan/intake/intakeMode';
import { openSheet } from '../sheets';
import { useLotsLeft } from './useCovered';

/** All that a customer has paid ahead, each with what can be done with it now. */
export function PaidAheadSheet(props: { customer: CartCustomer; outlet: Outlet; onClose: () => void }) {
  const { customer, outlet, onClose } = props;
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  const { rowsFor, clock } = useOutletMembers(outlet, checkinNavShown(outlet));
  const lots = useLotsLeft();
  const card = useStampCard(outlet, customer.id);
  const reward = useCart((cart) => cart.stampReward);
  // The business day at this outlet, which decides both which membership row is picked and whether
  // it has run out.
  const today = businessToday(clockNow(), clock);
  const rows = rowsFor(customer.id);
  const member = pickDoorRow(rows, today);
  // Without a member there is no last day. The value is read only inside the member block below,
  // and has to stay there.
  const until = member ? lastDayOf(member, rows) : '';
  const renewalOf = useRenewal();
  const renew = () => {
    // Without a member the id is undefined. Where no plan is found, the cashier is told to choose
    // one instead. The add function is declared further down, which works because renew runs on a
    // press, after the whole component body has run.
    const plan = renewalOf(member?.plan_item_id);
    if (plan) return add(plan);
    onClose();
    toast.show(t('mbr.choosePlan'), { wrap: true });
  };
  const add = (item: CatalogItem, choice: ItemChoice = {}) => {
    // Closing comes before adding, and the timer lets the current press finish in between, so a
    // sheet that the new line asks for isn't opened while this one is still up. As choice is
    // spread last, whatever it holds wins over the quantity of 1.
    onClose();
    // The line asks by itself which session pays for it.
    setTimeout(() => void addItem(item, { qty: 1, ...choice }));
  };
  const use = (item: CatalogItem, choice: ItemChoice) => {
    // The order is read at the moment of the press. If it already has a line for this item and
    // variant that can still be paid, that line gets the session: with one unpaid haircut in the
    // order, pressing the button doesn't add a second. Only without such a line is the item added.
    const line = lineToPay(getCart().order, item.id, choice.variant?.id);
    if (!line) return add(item, choice);
    onClose();
    setTimeout(() => openSheet({ kind: 'useSession', lineId: line.id }));
  };
  const isIntake = useIsIntake();
  const takeReward = () => {
    if (!card) return;
    // Both refusals here return before onClose, and the cart stays as it was.
    if (isIntake) return toast.show(t(stampsWord()), { wrap: true });
    const line = rewardLineFor(getCart(), card, knownItemsById);
    if (!line) return toast.show(t('stamp.needsService'), { tone: 'warn' });
    // The reward is tied to one line by its localId, or by its id where it has none, and keeps the
    // price that line had at this moment. A cap above 0 is stored; for a cap of 0 the spread adds
    // nothing, so the cap key is absent rather than 0.
    changeCart((cart) => ({
      ...cart,
      stampReward: {
        lineLocalId: line.localId ?? line.id,
        programId: card.program.id,
        value: line.price,
        clientEventId: newClientEventId(),
        ...(card.program.reward_cap_minor > 0 && { cap: card.program.reward_cap_minor }),
      },
    }));
    onClose();
  };
  // The last day itself still counts as active, since only an earlier day is expired: a membership
  // until the 10th is active on the 10th, and on the 11th shows 0 days, the expired text and the
  // urgent look.
  return (
    <ModalSheet title={customer.name} subtitle={t('paketSesi.paidAhead')} width={560} onClose={onClose}>
      <PackageRows
        lots={lots}
        buttons={(item, choice) => (
          <GhostButton onPress={() => use(item, choice)}>{t('paketSesi.use')}</GhostButton>
        )}
      />
      {member && (
        <PaidAheadRow
          figure={until < today ? 0 : daysBetween(today, until)}
          unit={t('mbr.card.daysLeft')}
          title={member.plan_name}
          about={t(until < today ? 'mbr.for.status.expired' : 'mbr.for.status.active', {
            end: memberDay(until, locale),
          })}
          isUrgent={until < today}
        >
          <GhostButton onPress={renew}>{t('mbr.door.act.renew')}</GhostButton>
        </PaidAheadRow>
      )}
      {card && (
        <StampRow card={card}>
          {reward ? (
            <GhostButton
              onPress={() => {
                // Giving the reward back is a change to the cart alone; the next time it is taken,
                // takeReward makes a new event id and reads the line's price again.
                changeCart((cart) => ({ ...cart, stampReward: null }));
                onClose();
              }}
            >
              {t('stamp.dontUse')}
            </GhostButton>
          ) : (
            <GhostButton onPress={takeReward}>{t('paketSesi.use')}</GhostButton>
          )}
        </StampRow>
      )}
    </ModalSheet>
  );
}
