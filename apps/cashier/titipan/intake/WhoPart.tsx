/*
 * Asks who leaves the goods and, unless the kind of reference is 'none', for a plate or another
 * reference with a word about the goods. Each keystroke goes to the drop-off through
 * changeDropOff, but name and phone are read back through whoOf(cart), which can give a member's
 * instead. While the cart has no customer, a typed number can bring up its owner, and changeGuest
 * puts that member on the cart. The only state kept here is which of the two fields was just
 * emptied.
 */
import { localIDPhone } from '@meradin/domain/contact/localIDPhone';
import { type RefObject, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useChangeGuest } from '../../bills/useChangeGuest';
import { NumberOwner } from '../../customers/picker/NumberOwner';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useUsesPackages } from '../../packs/usesPackages';
import { changeDropOff, whoOf } from './dropOff';
import { checkRef, formatRef } from './refField';
import type { Intake } from './useIntake';

/** Who leaves something here, and by what a vehicle or a device is known. */
export function WhoPart(props: {
  intake: Intake;
  /** Opens the list of members. */
  onMember: () => void;
  /**
   * The parent owns both refs, so it can reach the fields from outside, for instance to focus
   * them.
   */
  nameInput: RefObject<TextInputHandle | null>;
  refInput: RefObject<TextInputHandle | null>;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { cart, dropOff, ref, outlet } = props.intake;
  const sellsPackages = useUsesPackages(outlet);
  const { name, phone } = whoOf(cart);
  // Used for the member that NumberOwner finds; a null phone is passed on as undefined. With a
  // customer on the cart, both that search and the package hint go away.
  const changeGuest = useChangeGuest();
  /** A member's name would come back with the last letter that somebody takes out of it. */
  const [emptied, setEmptied] = useState<'name' | 'phone' | null>(null);
  const type = (key: 'name' | 'phone') => (text: string) => {
    // The next letter ends it again, and so does emptying the other field, so one value is enough
    // for both. The drop-off gets the empty text all the same.
    setEmptied(text === '' ? key : null);
    changeDropOff({ [key]: text });
  };
  // Once the field is left it shows what whoOf gives, so a member's name that was cleared can come
  // back.
  const left = () => setEmptied(null);
  // Decides more than the label: a plate gets the narrow field beside a wide one for the vehicle,
  // and any other reference has it the other way round.
  const isPlate = ref.kind === 'plate';
  const goods = t(isPlate ? 'titipanForm.vehicle' : 'titipanForm.goods');
  // formatRef runs on each keystroke, so the drop-off holds the formatted reference, and that is
  // what checkRef looks at. Its warning only shows a line here and blocks nothing. It is asked for
  // 'none' as well, since it stands outside the test for the kind.
  return (
    <>
      <View style={styles.row}>
        <View style={styles.wide}>
          <TextField
            inputRef={props.nameInput}
            purpose="personName"
            maxLength={100}
            value={emptied === 'name' ? '' : name}
            onChangeText={type('name')}
            onBlur={left}
            placeholder={t('titipanForm.name')}
            accessibilityLabel={t('titipanForm.name')}
            testID="intake-name"
          />
        </View>
        <View style={styles.wide}>
          <TextField
            keyboardType="phone-pad"
            maxLength={20}
            value={emptied === 'phone' ? '' : phone}
            onChangeText={type('phone')}
            onBlur={() => {
              left();
              // The short form is the one that fits a small phone, and that people read out.
              const short = localIDPhone(dropOff.phone);
              // Goes by dropOff.phone and not by the phone on show, so that merely leaving the
              // field doesn't copy a member's number into the drop-off. A number that is short
              // already causes no write.
              if (short !== dropOff.phone) changeDropOff({ phone: short });
            }}
            placeholder={t('titipanForm.phone')}
            accessibilityLabel={t('titipanForm.phone')}
            testID="intake-phone"
          />
        </View>
      </View>
      {!cart.customer && (
        <NumberOwner
          phone={phone}
          onPick={(member) =>
            changeGuest({
              customer: { id: member.id, name: member.name, phone: member.phone ?? undefined },
            })
          }
        />
      )}
      {sellsPackages && !cart.customer && (
        <Press onPress={props.onMember} reach={8} style={styles.hint}>
          <Text style={[styles.hintText, { color: theme.brandText }]}>{t('titipanForm.hasPackage')}</Text>
        </Press>
      )}
      {ref.kind !== 'none' && (
        <View style={styles.row}>
          {/* A serial number is long, and each of its digits counts. */}
          <View style={isPlate ? styles.narrow : styles.wide}>
            <TextField
              inputRef={props.refInput}
              purpose={isPlate ? 'code' : 'reference'}
              mono
              maxLength={60}
              value={dropOff.ref}
              onChangeText={(text) => changeDropOff({ ref: formatRef(ref.kind, text) })}
              placeholder={ref.name}
              accessibilityLabel={ref.name}
            />
          </View>
          <View style={isPlate ? styles.wide : styles.narrow}>
            <TextField
              purpose="note"
              maxLength={100}
              value={dropOff.item}
              onChangeText={(text) => changeDropOff({ item: text })}
              placeholder={goods}
              accessibilityLabel={goods}
            />
          </View>
        </View>
      )}
      {checkRef(ref.kind, dropOff.ref).warn && (
        <Text style={[styles.warn, { color: theme.tonesGold.fg }]}>{t('titipanForm.imeiWarn')}</Text>
      )}
    </>
  );
}

/**
 * Side by side, `wide` and `narrow` split the row 3 to 2, and two `wide` ones share it evenly.
 * With minWidth 0 a long text can't stretch its field and upset that.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8, paddingBottom: 8 },
  wide: { flex: 3, minWidth: 0 },
  narrow: { flex: 2, minWidth: 0 },
  hint: { alignSelf: 'flex-start', paddingVertical: 4, marginBottom: 8 },
  hintText: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  warn: { paddingVertical: 4, fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
