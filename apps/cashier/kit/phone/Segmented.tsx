import { StyleSheet, View } from 'react-native';
import { Icon } from '../icons/Icon';
import { Press } from '../Press';
import { Text } from '../text/Text';
import { themedStyles } from '../theme/phoneTheme';

export interface Segment<Id extends string> {
  id: Id;
  label: string;
  icon?: string;
}

const getStyles = themedStyles((pt) => ({
  ink: pt.ink,
  quietInk: pt.ink60,
  ...StyleSheet.create({
    track: { backgroundColor: pt.sunken },
    selected: { backgroundColor: pt.raised, boxShadow: pt.liftShadow },
    label: { fontFamily: pt.fontDisplay },
  }),
}));

/** One choice among a few, all in view. */
export function Segmented<Id extends string>(props: {
  items: readonly Segment<Id>[];
  value: Id;
  onChange: (id: Id) => void;
  sm?: boolean;
  /** Lets labels take a second line. */
  wrap?: boolean;
  /** Each item at least 44 tall, not just its touch area. */
  touch?: boolean;
}) {
  const themed = getStyles();
  const height = props.touch ? 44 : props.sm ? 32 : 38;
  return (
    <View style={[styles.track, themed.track]}>
      {props.items.map((item) => {
        const selected = item.id === props.value;
        const ink = selected ? themed.ink : themed.quietInk;
        return (
          <Press
            key={item.id}
            label={item.label}
            selected={selected}
            onPress={() => props.onChange(item.id)}
            reach={{ top: (44 - height) / 2, bottom: (44 - height) / 2 }}
            style={[styles.item, { minHeight: height }, selected && themed.selected]}
          >
            {item.icon && <Icon name={item.icon} size={props.sm ? 16 : 18} sw={2} color={ink} />}
            <Text
              numberOfLines={props.wrap ? 2 : 1}
              style={[
                styles.label,
                props.sm && styles.small,
                selected && styles.chosen,
                themed.label,
                { color: ink },
              ]}
            >
              {item.label}
            </Text>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  track: { flexDirection: 'row', padding: 3, borderRadius: 14 },
  item: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    paddingHorizontal: 8,
    borderRadius: 11,
  },
  label: { fontSize: 14, lineHeight: 17, fontWeight: '600', textAlign: 'center', flexShrink: 1 },
  small: { fontSize: 13, lineHeight: 16 },
  chosen: { fontWeight: '700' },
});
