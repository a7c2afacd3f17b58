import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { peekPaketSettings } from '../../api/packs/packages';
import { useChangeGuest } from '../../bills/useChangeGuest';
import { getCart } from '../../cart/cartStore';
import { lostWith } from '../../cart/servedFor';
import { CustomerPicker } from '../../customers/picker/CustomerPicker';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { closeSheet } from '../sheets';

/** Sessions that are paid ahead belong to somebody, or nobody finds them the next time. */
export function PackageOwnerSheet({ goOn }: { goOn: (isLater?: boolean) => void }) {
  const t = useT();
  const changeGuest = useChangeGuest();
  const outletId = getTillOutlet()?.id;
  const isRequired = outletId ? peekPaketSettings(outletId)?.customer_required !== false : true;
  return (
    <ModalSheet
      title={t('paketSesi.owner.title')}
      subtitle={t('paketSesi.owner.body')}
      onClose={closeSheet}
      footer={
        isRequired ? undefined : (
          <GhostButton
            onPress={() => {
              closeSheet();
              goOn(true);
            }}
          >
            {t('paketSesi.owner.later')}
          </GhostButton>
        )
      }
    >
      <CustomerPicker
        hidePoints
        onPick={({ id, name, phone }) => {
          const before = getCart();
          changeGuest({ customer: { id, name, phone: phone ?? undefined } });
          closeSheet();
          // Where a deposit or a session stays with whoever had it, more is to be paid: that is read, or undone, first.
          if (!lostWith(before, getCart())) goOn();
        }}
      />
    </ModalSheet>
  );
}
