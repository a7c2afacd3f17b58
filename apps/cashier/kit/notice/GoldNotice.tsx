import { StyleSheet, View } from 'react-native';
import { I, type IconComponent } from '../icons/I';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { noticeMargins, SP } from '../theme/spacing';
import { useThemeOnly } from '../theme/useTheme';
import { Notice } from './Notice';

const OWN_MARGINS = { marginLeft: SP.md, marginRight: SP.md, marginTop: SP.sm };

/** Something that needs a person soon, and leads to where it can be dealt with. */
export function GoldNotice(props: {
  icon?: IconComponent;
  label: string;
  body?: string;
  onPress: () => void;
  /** The place it stands in. */
  inset?: string | undefined;
  testID?: string;
}) {
  const { icon: Icon = I.AlertTri, label, body } = props;
  const { bg, fg } = useThemeOnly().tonesGold;
  return (
    <Notice>
      <Press
        testID={props.testID}
        label={body ? `${label}. ${body}` : label}
        onPress={props.onPress}
        style={[styles.banner, { backgroundColor: bg }, noticeMargins(props.inset, OWN_MARGINS)]}
      >
        <Icon size={20} color={fg} />
        <View style={styles.texts}>
          <Text numberOfLines={2} style={[styles.label, { color: fg }]}>
            {label}
          </Text>
          {body && (
            <Text numberOfLines={3} style={[styles.body, { color: fg }]}>
              {body}
            </Text>
          )}
        </View>
        <I.Chevron size={18} color={fg} />
      </Press>
    </Notice>
  );
}

const styles = StyleSheet.create({
  banner: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: 14,
    paddingVertical: 10,
    paddingHorizontal: 14,
  },
  texts: { flex: 1, gap: 2 },
  label: { fontSize: 14, lineHeight: 19, fontWeight: '700' },
  body: { fontSize: 13, lineHeight: 18 },
});
