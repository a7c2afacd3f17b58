/*
 * Draws one pressable row in a list where a single person can be chosen: avatar, short name and an
 * optional note, with a check mark on the chosen one. It holds no state. The caller decides what
 * `chosen` is and acts on `onPress`, and the colours of border and background follow from `chosen`
 * and the theme.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { StaffAvatar } from './StaffAvatar';
import type { ServicePerson } from './useServiceStaff';

/** One of several people, with what is to know before choosing them. */
export function PersonTile(props: {
  person: ServicePerson;
  chosen: boolean;
  /**
   * An empty string leaves the second line out altogether, so the name then stands alone beside
   * the avatar.
   */
  note: string;
  onPress: () => void;
  style?: ViewStyle;
}) {
  const theme = useThemeOnly();
  const { person, chosen, note } = props;
  return (
    <Press
      role="radio"
      checked={chosen}
      label={person.shortName}
      onPress={props.onPress}
      style={[
        styles.person,
        props.style,
        {
          borderColor: chosen ? theme.text : theme.chipBorder,
          backgroundColor: chosen ? theme.chip : theme.surface,
        },
      ]}
    >
      <StaffAvatar person={person} size={36} />
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {person.shortName}
        </Text>
        {note !== '' && (
          <MutedText numberOfLines={1} style={styles.note}>
            {note}
          </MutedText>
        )}
      </View>
      {chosen && <I.Check size={18} />}
    </Press>
  );
}

/**
 * The border is equally wide whether chosen or not, only its colour changes, so choosing doesn't
 * shift the content.
 */
const styles = StyleSheet.create({
  person: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  note: { fontSize: 12.5, lineHeight: 16 },
});
