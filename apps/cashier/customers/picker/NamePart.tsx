/*
 * Lets somebody type a guest's name or choose a member in its place. The caller owns the name and
 * the member's id; only whether the search sheet is open lives here. With an id the name shows as
 * a chip that drops the member when pressed, without one it is a text field. Both ways, and the
 * sheet's pick, report through the same onChange.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { CustomerSearchSheet } from './CustomerSearchSheet';

/** Who comes: a name, or a member whose bill it will be. */
export function NamePart(props: {
  name: string;
  /**
   * Null, undefined and an empty id all mean that no member is chosen, and show the text field.
   */
  customerId: string | null | undefined;
  autoFocus: boolean;
  /**
   * Carries only what changed, so the caller has to merge it into what it holds. Dropping a member
   * sends just customerId: null; the name isn't cleared, and stands in the text field afterwards,
   * ready to be edited.
   */
  onChange: (next: { name?: string; customerId?: string | null; phone?: string }) => void;
  onSubmit?: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { name, customerId, onChange } = props;
  const [isPicking, setPicking] = useState(false);
  return (
    <View style={styles.row}>
      <View style={styles.grow}>
        {customerId ? (
          <Press
            label={t('reservasi.form.dropMemberTpl', { name })}
            onPress={() => onChange({ customerId: null })}
            style={[styles.member, { backgroundColor: theme.chip }]}
          >
            <Text numberOfLines={1} style={[styles.grow, styles.name]}>
              {name}
            </Text>
            <I.X size={18} color={theme.textSub} />
          </Press>
        ) : (
          <TextField
            testID="guest-name"
            placeholder={t('reservasi.form.name')}
            accessibilityLabel={t('reservasi.form.name')}
            purpose="personName"
            autoFocus={props.autoFocus}
            value={name}
            onChangeText={(typed) => onChange({ name: typed })}
            onSubmitEditing={props.onSubmit}
            maxLength={80}
          />
        )}
      </View>
      <Press
        testID="guest-member"
        label={t('reservasi.form.member')}
        onPress={() => setPicking(true)}
        style={[styles.find, { backgroundColor: theme.chip }]}
      >
        <I.User size={20} color={theme.textSub} />
      </Press>
      <CustomerSearchSheet
        open={isPicking}
        onClose={() => setPicking(false)}
        onPick={(member) => {
          // A member without a number sends no phone key at all, so a merge leaves a number that
          // was typed earlier as it was.
          onChange({
            customerId: member.id,
            name: member.name,
            ...(member.phone && { phone: member.phone }),
          });
          // The sheet doesn't close itself after a pick.
          setPicking(false);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  grow: { flex: 1, minWidth: 0 },
  member: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  find: { width: 48, minHeight: 44, alignItems: 'center', justifyContent: 'center', borderRadius: 14 },
});
