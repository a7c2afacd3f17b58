/*
 * Draws one person of the team as a row to press: face, name, status and role. The person is first
 * converted to a staff member and then projected, which gives StaffFace the shape that it draws.
 * Wording comes from the shared text helpers, and the press hands the whole person back to the
 * list.
 */
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { useNarrowSettings } from '../kit/settings/narrowSettings';
import { Pill } from '../kit/settings/Pill';
import { MutedText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { projectServerStaff } from '../session/gate/rosterStaff';
import { StaffFace } from '../session/gate/StaffFace';
import { contactText, statusText } from './personTexts';
import { roleName } from './teamRoles';
import { asStaffMember, type TeamPerson } from './teamView';

/** Someone in the list of the team, with the face that the gate shows. */
export function PersonRow(props: {
  person: TeamPerson;
  /**
   * Leaves out the line below, which only parts a row from the next.
   */
  last: boolean;
  onPress: (person: TeamPerson) => void;
}) {
  const { person } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const narrow = useNarrowSettings();
  // Invitations get their status in gold, so that they stand out from people who are already in.
  const isInvited = person.kind === 'invite';
  const status = statusText(person, t, locale);
  const contact = contactText(person);
  // The border colour is set on each row, but a line shows only where styles.rule gives it a
  // width. On narrow screens, or without a contact, the status stands alone; otherwise both share
  // one text, parted by a dot. “You” is nested in the name's text, so the two wrap together within
  // its two lines.
  return (
    <Press
      label={t('team.openA11yTpl', { name: person.name })}
      onPress={() => props.onPress(person)}
      style={[
        styles.row,
        { borderColor: theme.rowRule },
        !props.last && styles.rule,
        person.status.kind === 'archived' && styles.archived,
      ]}
    >
      <StaffFace staff={projectServerStaff(asStaffMember(person))} size={40} />
      <View style={styles.texts}>
        <Text numberOfLines={2} style={styles.name}>
          {person.name}
          {person.isSelf && <MutedText> {t('team.you')}</MutedText>}
        </Text>
        <Text
          numberOfLines={2}
          style={[styles.status, { color: isInvited ? theme.tonesGold.fg : theme.textMuted }]}
        >
          {!narrow && contact ? `${status} · ${contact}` : status}
        </Text>
      </View>
      <Pill>{roleName(person.role, t)}</Pill>
      <I.Chevron size={18} color={theme.textMuted} />
    </Press>
  );
}

/**
 * The texts take the width that face, pill and chevron leave over.
 */
const styles = StyleSheet.create({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10 },
  rule: { borderBottomWidth: 1 },
  archived: { opacity: 0.6 },
  texts: { flex: 1, minWidth: 0, gap: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  status: { fontSize: 13, lineHeight: 18 },
});
