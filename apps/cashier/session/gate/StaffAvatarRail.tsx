/*
 * Shows the staff as a sideways row of faces that works as a radio group. The caller owns the
 * choice: a tap reports an id through `onSelect`, and the new `selectedId` marks the face and
 * scrolls it towards the middle.
 */
import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { useIsSideways } from '../../kit/phone/useIsSideways';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { pickLabels } from './pickLabels';
import type { RosterStaff } from './rosterStaff';
import { StaffFace } from './StaffFace';

/**
 * The width of one person in the row. The scroll position is computed from it, so a gap between
 * persons would have to be counted there as well.
 */
const PLACE = 76;

/** Everyone in one row, so that the next person needs one tap. */
export function StaffAvatarRail(props: {
  staff: readonly RosterStaff[];
  selectedId: string;
  onSelect: (id: string) => void;
}) {
  const { staff, selectedId } = props;
  const theme = useThemeOnly();
  const window = useWindowDimensions();
  const isSideways = useIsSideways();
  // Held sideways, the rail is given half of the window, and the middle has to be reckoned from
  // that half.
  const width = isSideways ? window.width / 2 : window.width;
  const labels = pickLabels(staff);
  const rail = useRef<ScrollView>(null);
  // An unknown id gives -1, which ends at the start of the rail because the position below can't
  // go under 0.
  const place = staff.findIndex(({ id }) => id === selectedId);
  useEffect(() => {
    // At a width of 400, place 10 gives 760 - 138 = 622, while place 1 gives 76 - 138 and so 0. It
    // jumps without animation.
    rail.current?.scrollTo({ x: Math.max(0, place * PLACE - (width - 48 - PLACE) / 2), animated: false });
  }, [place, width]);

  return (
    <ScrollView
      ref={rail}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={[styles.rail, isSideways && styles.half]}
    >
      <View role="radiogroup" style={styles.row}>
        {staff.map((person) => {
          const active = person.id === selectedId;
          return (
            <Press
              key={person.id}
              role="radio"
              label={person.name}
              checked={active}
              onPress={() => props.onSelect(person.id)}
              style={styles.person}
            >
              <View style={[styles.ring, { borderColor: active ? theme.text : 'transparent' }]}>
                <StaffFace staff={person} size={active ? 56 : 52} />
                {active && (
                  <View style={[styles.badge, { backgroundColor: theme.chosen, borderColor: theme.surface }]}>
                    <I.Check size={12} strokeWidth={3} color={theme.onChosen} />
                  </View>
                )}
              </View>
              <Text
                numberOfLines={1}
                style={[styles.name, active ? styles.active : { color: theme.textMuted }]}
              >
                {labels.get(person.id)}
              </Text>
            </Press>
          );
        })}
      </View>
    </ScrollView>
  );
}

/**
 * The ring stays 64 wide with a border of 2, which leaves 60 inside: a face of 52 or 56 fits, and
 * choosing somebody moves no neighbour.
 */
const styles = StyleSheet.create({
  rail: { flexGrow: 0, marginTop: 16, marginHorizontal: -24 },
  half: { marginRight: 0 },
  row: { flexDirection: 'row', paddingHorizontal: 16 },
  person: { width: PLACE, alignItems: 'center', gap: 4 },
  ring: {
    width: 64,
    height: 64,
    borderRadius: 32,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  badge: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: 22,
    height: 22,
    borderRadius: 11,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  name: { maxWidth: PLACE - 4, fontSize: 12.5, lineHeight: 16 },
  active: { fontWeight: '700' },
});
