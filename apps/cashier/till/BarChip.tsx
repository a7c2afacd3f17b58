import { StyleSheet } from 'react-native';
import { I, type IconComponent } from '../kit/icons/I';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';

/** A chip of the top bar that opens something. `next` marks the one thing to press before all else. */
export function BarChip(props: {
  icon: IconComponent;
  text: string;
  label: string;
  onPress: () => void;
  iconOnly?: boolean;
  /** Its words need the icon's place in the narrowest bar. */
  textOnly?: boolean;
  next?: boolean;
  /** Something opens below it; otherwise it takes away what it shows. */
  trailing?: 'opens' | 'clears';
}) {
  const theme = useThemeOnly();
  const { icon: Icon, next, trailing } = props;
  const ink = next ? theme.onBrand : theme.text;
  const faint = next ? theme.onBrand : theme.textMuted;
  return (
    <Press
      label={props.label}
      onPress={props.onPress}
      style={[
        styles.chip,
        { backgroundColor: next ? theme.brand : theme.chip },
        props.iconOnly && styles.iconOnly,
      ]}
    >
      {!props.textOnly && <Icon size={18} color={next ? theme.onBrand : theme.textSub} />}
      {!props.iconOnly && (
        <Text numberOfLines={1} style={[styles.text, { color: ink }]}>
          {props.text}
        </Text>
      )}
      {trailing === 'opens' && <I.ChevronD size={16} color={faint} />}
      {trailing === 'clears' && <I.X size={16} color={faint} />}
    </Press>
  );
}

const styles = StyleSheet.create({
  chip: {
    height: 44,
    minWidth: 44,
    flexShrink: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  iconOnly: { width: 44, paddingHorizontal: 0 },
  text: { flexShrink: 1, maxWidth: 200, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
