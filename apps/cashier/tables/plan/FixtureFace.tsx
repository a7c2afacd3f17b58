/*
 * Draws one fixture of a floor plan at the size the caller gives. Its kind picks the form: bare
 * text for a label, an icon for a plant, a bar for walls, doors and exits, and a tinted block for
 * the others. Names and icons are left out where the size is too small for them.
 */
import type { FixtureItem, FixtureKind } from '@meradin/domain/floorplan/plan';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { I, type IconComponent } from '../../kit/icons/I';
import { SubText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';

/**
 * The Record type makes the compiler ask for an icon as soon as a new kind is added.
 */
export const FIXTURE_ICONS: Record<FixtureKind, IconComponent> = {
  wall: I.Bricks,
  door: I.Door,
  exit: I.Logout,
  pillar: I.Square,
  plant: I.Plant,
  counter: I.Store,
  kitchen: I.ChefHat,
  stairs: I.Stairs,
  label: I.Letters,
};

/**
 * Text counts for a label alone; a blank one is falsy after the trim and falls back to the
 * translated kind.
 */
export const fixtureName = ({ kind, text }: Pick<FixtureItem, 'kind' | 'text'>, t: Translate): string =>
  (kind === 'label' && text?.trim()) || t(`floorplan.fixture.${kind}`);

/** What stands in a room beside tables, and helps new staff to find their way. */
export const FixtureFace = memo(function FixtureFace(props: {
  item: FixtureItem;
  width: number;
  height: number;
  isChosen?: boolean;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { item, width, height, isChosen } = props;
  const { kind } = item;
  // A square counts as lying, as its height isn't greater than its width.
  const isUpright = height > width;
  const frame = [
    styles.frame,
    { width, height },
    isChosen && { borderWidth: 2, borderRadius: 10, borderColor: theme.text },
  ];
  const name = (
    <SubText numberOfLines={2} style={styles.name}>
      {fixtureName(item, t)}
    </SubText>
  );
  // A word on the floor covers nothing: it takes the room that it needs.
  if (kind === 'label') {
    return (
      <View style={frame}>
        <SubText style={[styles.name, styles.label]}>{fixtureName(item, t)}</SubText>
      </View>
    );
  }
  // Half the width, up to 24: a width of 30 gives an icon of 15, one of 60 stops at 24.
  if (kind === 'plant') {
    return (
      <View style={frame}>
        <I.Plant size={Math.min(24, width * 0.5)} color={theme.textMuted} />
      </View>
    );
  }
  // Lying doors and exits have their bar at the bottom, with the name above it from a height of 28
  // on. Walls and upright ones show no name.
  if (kind === 'wall' || kind === 'door' || kind === 'exit') {
    // A share of the shorter side, but at least 6 so that thin ones stay visible: 100 by 50 gives
    // 9, while 100 by 20 would give 3.6 and gets 6.
    const bar = Math.max(6, Math.min(width, height) * 0.18);
    return (
      <View style={[frame, kind !== 'wall' && !isUpright && styles.low]}>
        {kind !== 'wall' && !isUpright && height >= 28 && name}
        <View
          style={[
            { borderRadius: bar / 2, backgroundColor: theme.chipBorder },
            isUpright ? { width: bar, height } : { width, height: bar },
          ]}
        />
      </View>
    );
  }
  const Icon = FIXTURE_ICONS[kind];
  // The name needs 40 on the shorter side, the icon a width of 84 as well: 60 by 50 shows the name
  // alone, 100 by 50 both, 100 by 30 neither.
  const hasRoom = width >= 84 && kind !== 'pillar';
  return (
    <View style={frame}>
      <View
        style={[StyleSheet.absoluteFill, styles.block, { backgroundColor: theme.chipBorder, opacity: 0.45 }]}
      />
      {kind !== 'pillar' && Math.min(width, height) >= 40 && (
        <View style={styles.named}>
          {hasRoom && <Icon size={18} color={theme.textSub} />}
          {name}
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  frame: { alignItems: 'center', justifyContent: 'center' },
  low: { justifyContent: 'flex-end' },
  block: { borderRadius: 10 },
  named: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 4 },
  label: { flexShrink: 0, minWidth: 140 },
  name: { flexShrink: 1, fontSize: 13, lineHeight: 18, fontWeight: '600', textAlign: 'center' },
});
