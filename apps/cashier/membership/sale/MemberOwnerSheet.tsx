import { changeCart, useCart } from '../../cart/cartStore';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useT } from '../../i18n/I18nProvider';

/** Whose the membership of a line is: a mother may pay for her child. */
export function MemberOwnerSheet(props: { lineId: string; goOn?: () => void; onClose: () => void }) {
  const { lineId, goOn, onClose } = props;
  const t = useT();
  const line = useCart(({ order }) => order.find(({ id }) => id === lineId));
  if (!line) return null;
  return (
    <CustomerSearchSheet
      open
      hidePoints
      title={t('mbr.owner.title')}
      subtitle={line.name}
      current={line.member?.beneficiary}
      onClose={onClose}
      onPick={({ id, name, phone }) => {
        changeCart((cart) => ({
          ...cart,
          // Nobody has said that somebody else pays: the sale is theirs, too.
          customer: cart.customer ?? { id, name, ...(phone && { phone }) },
          order: cart.order.map((each) =>
            each.id === lineId
              ? { ...each, member: { beneficiary: { id, name }, claim: null, memberNo: null } }
              : each,
          ),
        }));
        onClose();
        goOn?.();
      }}
    />
  );
}
