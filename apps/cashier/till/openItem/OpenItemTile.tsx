/*
 * Draws a dashed tile as high as the others of its kind. A press starts a blank entry through
 * sellOpenItem, which asks for a table first where one is needed and opens the sheet afterwards.
 */
import { StyleSheet } from 'react-native';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { TILE_HEIGHT, type TileKind } from '../../kit/phone/gridLayout';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { sellOpenItem } from './manualItem';

/** Behind the last item: for what isn't among them. */
export function OpenItemTile({ kind }: { kind: TileKind }) {
  const t = useT();
  const theme = useThemeOnly();
  // The wording depends on the outlet's vertical. The same text is shown and given to Press as its
  // label.
  const label = t(shopKey(useTillOutlet()?.vertical, 'openItem.tile'));
  return (
    <Press
      label={label}
      onPress={() => sellOpenItem()}
      style={[styles.tile, { height: TILE_HEIGHT[kind], borderColor: theme.textMuted }]}
    >
      <I.Plus size={20} color={theme.textSub} />
      <Text numberOfLines={2} style={[styles.label, { color: theme.textSub }]}>
        {label}
      </Text>
    </Press>
  );
}

/**
 * flexShrink lets a long label wrap beside the icon instead of running past the padding.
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
