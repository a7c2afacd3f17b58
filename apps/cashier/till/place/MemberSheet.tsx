/*
 * Lets the cashier pick a member for the order or, with `takesName`, settle for a typed name.
 * Member and name are read live from the cart, and each choice is written by `choose`, which then
 * closes the sheet. Where the outlet lives on members, the row for a bare name comes below the
 * picker's results instead of above them.
 */
import { livesOnMembers } from '@meradin/domain/outlet/serviceFeatures';
import { StyleSheet } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { type GuestChange, useChangeGuest } from '../../bills/useChangeGuest';
import { getCart, useCart } from '../../cart/cartStore';
import { guestNameOf, withGuestName } from '../../cart/guestName';
import { CustomerPicker } from '../../customers/picker/CustomerPicker';
import { NameRow, PersonRow } from '../../customers/picker/CustomerRow';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { initials } from '../../kit/text/initials';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { customerChipState, nameCandidateFromQuery } from '../../order/customerName';
import { closeSheet } from '../sheets';

/** Whose order it is: a member, or for `takesName` anybody who has told their name. */
export function MemberSheet(props: { takesName?: boolean; onClose?: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  // A given `onClose` replaces the closing of the till's sheet both after a choice and when
  // nothing was chosen.
  const { takesName, onClose = closeSheet } = props;
  const changeGuest = useChangeGuest();
  const member = useCart((cart) => cart.customer);
  const typed = useCart(guestNameOf);
  // A name alone lets nobody in.
  const membersFirst = livesOnMembers(useTillOutlet());
  // Without `takesName` a typed name is passed as empty, so it isn't shown as the choice and can't
  // be removed here; it only serves as a guess for the search.
  const chosen = customerChipState(member?.name, takesName ? typed : '');
  const choose = (change: GuestChange) => {
    changeGuest(change);
    onClose();
  };
  // Gives no row when names aren't taken or the query yields none. Choosing a name also clears the
  // member, so the order isn't left with both. The cart is read at the press, not when the row was
  // drawn.
  const nameRow = (query: string) => {
    const name = takesName ? nameCandidateFromQuery(query) : null;
    if (!name) return null;
    return (
      <NameRow name={name} onPress={() => choose({ customer: null, ...withGuestName(getCart(), name) })} />
    );
  };
  // The chosen row removes the member first if there is one, and otherwise the typed name.
  return (
    <ModalSheet title={t('topbar.addMember')} onClose={onClose}>
      <CustomerPicker
        current={member}
        // Who is asked for a member has often told their name in the queue.
        guess={!takesName && !member && typed ? { name: typed, phone: '' } : undefined}
        onPick={({ id, name, phone }) => choose({ customer: { id, name, phone: phone ?? undefined } })}
        above={(query) => (
          <>
            {chosen.kind !== 'empty' && (
              <PersonRow
                label={t('topbar.removeMemberTpl', { name: chosen.name })}
                letters={initials(chosen.name) || '?'}
                isChosen
                onPress={() => choose(member ? { customer: null } : withGuestName(getCart(), ''))}
                end={<I.X size={18} color={theme.textMuted} />}
              >
                <Text numberOfLines={1} style={styles.name}>
                  {chosen.name}
                </Text>
              </PersonRow>
            )}
            {!membersFirst && nameRow(query)}
          </>
        )}
        below={(query) => membersFirst && nameRow(query)}
      />
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
