import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomerSearchSheet } from '../../customers/picker/CustomerSearchSheet';
import { useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { changeStart, type StartDraft } from './startDraft';

/** Who plays: a member, a name, or nobody in particular. An open bill knows its guests. */
export function StartGuest(props: {
  draft: StartDraft;
  isNamed: boolean;
  /** Prices of an hour that begins now; null where nothing says them. */
  perHour: { normal: number | null; member: number | null };
}) {
  const { draft, isNamed } = props;
  const { normal, member } = props.perHour;
  const t = useT();
  const theme = useThemeOnly();
  const [isPicking, setPicking] = useState(false);
  const isButtonOnly = isNamed && !draft.member;
  return (
    <View style={styles.guest}>
      {!isButtonOnly && (
        <View style={styles.grow}>
          {draft.member ? (
            <Press
              label={t('rental.start.dropMemberTpl', { name: draft.member.name })}
              onPress={() => changeStart({ member: null, paysMoney: false })}
              style={[styles.member, { backgroundColor: theme.chip }]}
            >
              <Text numberOfLines={1} style={[styles.label, styles.grow]}>
                {draft.member.name}
              </Text>
              <I.X size={18} color={theme.textSub} />
            </Press>
          ) : (
            <TextField
              value={draft.guestName}
              onChangeText={(guestName) => changeStart({ guestName })}
              placeholder={t('rental.start.guest')}
              accessibilityLabel={t('rental.start.guest')}
              maxLength={80}
              returnKeyType="done"
            />
          )}
        </View>
      )}
      <Press
        label={t('rental.start.member')}
        onPress={() => setPicking(true)}
        style={[styles.find, isButtonOnly && styles.grow, { backgroundColor: theme.chip }]}
      >
        <I.User size={20} color={theme.textSub} />
        {isButtonOnly && <Text style={styles.label}>{t('rental.start.member')}</Text>}
      </Press>
      <CustomerSearchSheet
        open={isPicking}
        footerNote={
          !draft.member && normal !== null && member !== null && member !== normal
            ? t('rental.start.memberNoteTpl', { member: fmtNum(member), normal: fmtNum(normal) })
            : undefined
        }
        onClose={() => setPicking(false)}
        onPick={({ id, name }) => {
          changeStart({ member: { id, name }, guestName: '' });
          setPicking(false);
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  grow: { flex: 1, minWidth: 0 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  guest: { flexDirection: 'row', gap: 8 },
  member: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: 48,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  find: {
    minWidth: 48,
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 14,
  },
});
