import { StyleSheet } from 'react-native';
import type { CartCustomer } from '../../cart/cart';
import { changeCart, useCart } from '../../cart/cartStore';
import { PersonRow } from '../../customers/picker/CustomerRow';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useT } from '../../i18n/I18nProvider';
import { initials } from '../../kit/text/initials';
import { Text } from '../../kit/text/Text';

/** Whose the membership of a line is: a mother may pay for her child. */
export function MemberOwnerSheet(props: {
  lineId: string;
  /** Whose it would have been before somebody else was to pay. */
  former?: CartCustomer | null;
  goOn?: () => void;
  onClose: () => void;
}) {
  const { lineId, former, goOn } = props;
  const t = useT();
  const line = useCart(({ order }) => order.find(({ id }) => id === lineId));
  const customer = useCart((cart) => cart.customer);
  if (!line) return null;
  const give = ({ id, name, phone }: { id: string; name: string; phone?: string | null }) => {
    changeCart((cart) => ({
      ...cart,
      // Nobody has said that somebody else pays: the sale is theirs, too.
      customer: cart.customer ?? { id, name, ...(phone && { phone }) },
      order: cart.order.map((each) =>
        each.id === lineId
          ? {
              ...each,
              // At the payment, only whose it is was asked: the day on which it begins has been said.
              member: { ...(former && each.member), beneficiary: { id, name }, claim: null, memberNo: null },
            }
          : each,
      ),
    }));
    props.onClose();
    goOn?.();
  };
  return (
    <CustomerSearchSheet
      open
      hidePoints
      nameIsEnough={customer !== null}
      title={t('mbr.owner.title')}
      subtitle={line.name}
      current={line.member?.beneficiary}
      onClose={props.onClose}
      onPick={give}
      above={(query) =>
        query.trim()
          ? null
          : [former, customer].map(
              (person) =>
                person && (
                  <PersonRow
                    key={person.id}
                    label={person.name}
                    letters={initials(person.name) || '?'}
                    onPress={() => give(person)}
                  >
                    <Text numberOfLines={1} style={styles.name}>
                      {person.name}
                    </Text>
                  </PersonRow>
                ),
            )
      }
    />
  );
}

const styles = StyleSheet.create({ name: { fontSize: 15, lineHeight: 20, fontWeight: '600' } });
