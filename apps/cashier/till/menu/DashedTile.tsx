/*
 * Draws a pressable tile with a plus and a label, as high as the other tiles of its `kind`. The
 * same label is handed to the button and shown as text.
 */
import { StyleSheet } from 'react-native';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { TILE_HEIGHT, type TileKind } from '../../kit/phone/gridLayout';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/** Behind the last item: leads to something else. */
export function DashedTile({ kind, label, onPress }: { kind: TileKind; label: string; onPress: () => void }) {
  const theme = useThemeOnly();
  return (
    <Press
      label={label}
      onPress={onPress}
      style={[styles.tile, { height: TILE_HEIGHT[kind], borderColor: theme.textMuted }]}
    >
      <I.Plus size={20} color={theme.textSub} />
      <SubText numberOfLines={2} style={styles.label}>
        {label}
      </SubText>
    </Press>
  );
}

/**
 * Height and border colour are set inline because they depend on `kind` and theme. The label may
 * shrink, so a long one wraps beside the icon.
 */
const styles = StyleSheet.create({
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    paddingHorizontal: 12,
    borderRadius: 16,
    borderWidth: 1.5,
    borderStyle: 'dashed',
  },
  label: { flexShrink: 1, fontSize: 15, lineHeight: 19, fontWeight: '600' },
});
