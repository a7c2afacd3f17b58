/*
 * Shows one service of a guest and, once opened, lets its person, duration and options be changed.
 * The row keeps nothing but whether it is open: what it shows is worked out from the draft line,
 * the staff and the catalog, and edits go back through `changeLine`. The person wanted by the
 * customer goes before the one the plan proposes. Options are stored as a flat list of ids, turned
 * into a selection by group for the rules and prices, and flattened again when one is pressed.
 */
import { type DayStaff, shownName } from '@meradin/domain/booking/day/types';
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import {
  groupsFallingShort,
  selectionFromIds,
  selectionPriceDelta,
  toggleModifier,
} from '@meradin/domain/options/selection';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getCatalog } from '../../catalog/useCatalog';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { CountStepper } from '../../kit/controls/CountStepper';
import { IconButton } from '../../kit/controls/IconButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { fmtNum } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { StaffAvatar } from '../../service/people/StaffAvatar';
import { changeLine, type DraftLine } from './bookingDraft';

/**
 * The stepper's answer is used for its direction only. From 30 minutes, an answer of 31 gives 35
 * and one of 29 gives 25; from 7, a step down would give 2 and is held at 5.
 */
const STEP_MIN = 5;

/** One wanted service; a tap opens who does it, how long it takes, and its options. */
export function LineRow(props: {
  guest: number;
  line: DraftLine;
  /** Who would do it at the chosen hour. */
  plannedId: string | null | undefined;
  /** Of what has to wait until somebody is free, or another service is done. */
  startsAt: string | undefined;
  /**
   * Somebody whose `serves` is false gets no chip but is still found as the doer of a line. A
   * missing `serves` counts as serving.
   */
  staff: readonly DayStaff[];
  /**
   * The key into a person's `working`. Somebody who is off on this date can still be chosen, under
   * a label that says so.
   */
  date: string;
  /** The word for no one in particular. */
  anyone: string;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const [isOpen, setOpen] = useState(false);
  const { guest, line, staff, date } = props;
  // The wish in the draft wins; the planned person fills in only where `staffId` is null. With
  // neither, or with an id that is not in `staff`, there is no doer and the row falls back to the
  // word for anyone. The line of facts words a planned person differently from a wanted one, so
  // that a proposal does not read as a promise.
  const doer = staff.find(({ id }) => id === (line.staffId ?? props.plannedId));
  // Other edits pass just the fields they touch; null is what the cross passes to drop the line.
  const change = (next: Partial<DraftLine> | null) => changeLine(guest, line.localId, next);
  const item = getCatalog().knownItemsById.get(line.itemId);
  // An item the catalog does not know leaves no groups: the line keeps its own name, price and
  // duration, but its options cannot be changed.
  const groups = item?.modifier_groups ?? [];
  // Rebuilt from the stored ids at each render, so the draft stays the one record of what is
  // chosen.
  const chosen = selectionFromIds(groups, line.modifierIds);
  // The names of the groups that still lack a choice. They are shown even while the row is closed,
  // and hold back nothing in this row.
  const open = groupsFallingShort(groups, chosen).map((group) =>
    pickLocalized(group.name_localized, locale, ''),
  );
  const minutes = t('booking.create.mins', { min: line.durationMin });
  const who = doer ? shownName(doer) : props.anyone;
  return (
    <View style={[styles.line, { borderColor: theme.rowRule }]}>
      <View style={styles.row}>
        <Press
          testID={`bk-line-${line.localId}`}
          expanded={isOpen}
          label={`${line.name}, ${who}, ${minutes}`}
          onPress={() => setOpen(!isOpen)}
          style={styles.main}
        >
          {doer ? (
            <StaffAvatar person={{ shortName: shownName(doer), color: String(doer.color) }} size={32} />
          ) : (
            <View style={[styles.nobody, { backgroundColor: theme.chip }]}>
              <I.Users size={16} color={theme.textSub} />
            </View>
          )}
          <View style={styles.grow}>
            <Text style={styles.name}>{line.name}</Text>
            <MutedText style={styles.fact}>
              {[
                props.startsAt,
                line.staffId || !doer
                  ? `${who}, ${minutes}`
                  : t('booking.create.freeDoer', { name: who, minutes }),
              ]
                .filter(Boolean)
                .join(' · ')}
            </MutedText>
            {open.length > 0 && (
              <Text
                testID={`bk-opts-missing-${line.localId}`}
                style={[styles.fact, { color: theme.tonesGold.fg }]}
              >
                {t('booking.create.optionsMissing', { groups: open.join(', ') })}
              </Text>
            )}
          </View>
          <Text style={styles.price}>{fmtNum(line.priceMinor)}</Text>
        </Press>
        <IconButton
          icon={I.X}
          size={18}
          testID={`bk-drop-${line.localId}`}
          label={t('booking.create.dropTpl', { name: line.name })}
          onPress={() => change(null)}
          style={styles.drop}
        />
      </View>
      {isOpen && (
        <View style={styles.more}>
          <ChipRow>
            <SelectChip
              label={props.anyone}
              selected={line.staffId === null}
              onPress={() => change({ staffId: null })}
            />
            {staff
              .filter(({ serves }) => serves !== false)
              .map((person) => (
                <SelectChip
                  key={person.id}
                  testID={`bk-staff-${person.id}`}
                  label={
                    person.working[date]
                      ? shownName(person)
                      : t('booking.create.offTpl', { name: shownName(person) })
                  }
                  selected={line.staffId === person.id}
                  onPress={() => change({ staffId: person.id })}
                />
              ))}
          </ChipRow>
          <View style={styles.minutes}>
            <Text style={[styles.grow, styles.label]}>{t('booking.create.howLong')}</Text>
            <CountStepper
              count={line.durationMin}
              min={STEP_MIN}
              max={720}
              onChange={(next) =>
                change({
                  durationMin: Math.max(
                    STEP_MIN,
                    line.durationMin + Math.sign(next - line.durationMin) * STEP_MIN,
                  ),
                })
              }
            />
          </View>
          {groups.map((group) => (
            <View key={group.id} style={styles.options}>
              <Text style={styles.label}>{pickLocalized(group.name_localized, locale, '')}</Text>
              <View style={styles.chips}>
                {group.modifiers.map((option) => (
                  <SelectChip
                    key={option.id}
                    label={pickLocalized(option.name_localized, locale, '')}
                    selected={line.modifierIds.includes(option.id)}
                    onPress={() => {
                      // `chosen` has to stay as it was, for the price below is the difference
                      // between the two selections.
                      const next = toggleModifier(chosen, group, option.id);
                      // Only the difference is added, so whatever else is in `priceMinor` is kept.
                      // If an option of 5,000 gives way to one of 8,000, `added` is 3,000 and a
                      // line of 50,000 becomes 53,000; taking an option away gives a negative
                      // number.
                      const added =
                        selectionPriceDelta(groups, next, undefined, line.variantId) -
                        selectionPriceDelta(groups, chosen, undefined, line.variantId);
                      // Ids and price go in one change, so that the draft never holds the new
                      // options at the old price.
                      change({
                        modifierIds: Object.values(next).flat(),
                        priceMinor: line.priceMinor + added,
                      });
                    }}
                  />
                ))}
              </View>
            </View>
          ))}
        </View>
      )}
    </View>
  );
}

/**
 * `minWidth: 0` lets a long service name wrap inside its column; without it the text could push
 * the price and the cross out of the row.
 */
const styles = StyleSheet.create({
  line: { borderBottomWidth: 1 },
  row: { flexDirection: 'row', alignItems: 'center' },
  main: { flex: 1, minWidth: 0, minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 12 },
  nobody: { width: 32, height: 32, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  grow: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 19, fontWeight: '600' },
  fact: { fontSize: 13, lineHeight: 18 },
  price: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  drop: { marginRight: -12 },
  more: { gap: 12, paddingBottom: 12 },
  minutes: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  label: { fontSize: 14, lineHeight: 18, fontWeight: '600' },
  options: { gap: 8 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
