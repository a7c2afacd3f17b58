/*
 * Lets somebody choose who does a line, from tiles for the main person and, if asked for, for a
 * second one. The choice itself stays with the caller: the chosen people are worked out from the
 * list that comes in, and each press hands a changed list to onChange. PeoplePick keeps only
 * whether the second question is open. Both questions use PeopleTiles, which decides who is in
 * sight at once and who is behind another press.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { FormPart } from '../../kit/form/FormPart';
import { I } from '../../kit/icons/I';
import { Segmented } from '../../kit/settings/Segmented';
import { mainOf, pickPerson, secondOf, setSecondKind } from '../../order/linePeople';
import type { LinePerson } from '../../order/serviceLine';
import { PersonTile } from './PersonTile';
import { type ServicePerson, useServiceStaff } from './useServiceStaff';

interface Picking {
  people: readonly LinePerson[];
  onChange: (people: readonly LinePerson[]) => void;
}

/** Who does a line: one, or two of whom the second one helps or shares the work. */
export function PeoplePick(
  props: Picking & {
    label: string;
    /** Of work that was done before: whoever is off today, or has left, may have done it. */
    everybody?: boolean;
  },
) {
  const t = useT();
  const { people, onChange } = props;
  const { staff } = useServiceStaff();
  // Whoever has left does not count: with one person still there and one archived, no second
  // person is offered.
  const hasOthers = staff.filter(({ archived_at }) => !archived_at).length > 1;
  const second = secondOf(people);
  // Read from the line at the first render only: a line that already has two people opens with
  // both questions, otherwise the button opens the second one.
  const [asksSecond, setAsksSecond] = useState(second !== undefined);
  // A question without an answer.
  if (staff.length === 0) return null;
  return (
    <>
      <FormPart label={props.label}>
        <PeopleTiles
          {...props}
          chosen={mainOf(people)}
          onPick={(person) => onChange(pickPerson(people, 'main', person))}
        />
        {!asksSecond && people.length > 0 && hasOthers && (
          <GhostButton icon={I.Plus} onPress={() => setAsksSecond(true)} style={styles.more}>
            {t('people.addSecond')}
          </GhostButton>
        )}
      </FormPart>
      {asksSecond && people.length > 0 && (
        <FormPart label={t('people.second')}>
          <PeopleTiles
            {...props}
            chosen={second}
            without={mainOf(people)}
            onPick={(person) => onChange(pickPerson(people, 'second', person, second?.kind))}
          />
          {second && (
            <Segmented
              full
              options={[
                { id: 'asisten', label: t('people.helps') },
                { id: 'utama', label: t('people.shares') },
              ]}
              value={second.kind}
              onChange={(kind) => onChange(setSecondKind(people, kind))}
            />
          )}
        </FormPart>
      )}
    </>
  );
}

/** Those who are there today; the others one tap further. */
export function PeopleTiles(props: {
  /** Stay in sight, whether or not they are there today. */
  people?: readonly LinePerson[];
  /**
   * Puts all staff behind the button, also those who have left, where otherwise just those who are
   * off would be.
   */
  everybody?: boolean;
  chosen?: LinePerson | undefined;
  /** Whoever does it already is no second person. */
  without?: LinePerson | undefined;
  onPick: (person: { staffId: string; name: string }) => void;
}) {
  const t = useT();
  const { working, off, staff } = useServiceStaff();
  const [showsAll, setShowsAll] = useState(false);
  // Without a list of people nobody counts as being on the line.
  const isOnLine = ({ id }: ServicePerson) => (props.people ?? []).some(({ staffId }) => staffId === id);
  const isOther = ({ id }: ServicePerson) => id !== props.without?.staffId;
  // Whoever is on the line stays in sight even when off or gone, after those who work. If A and B
  // work and C, who is off, is on the line, this gives A, B, C. People are compared as objects
  // here, so working has to hold the same ones as staff, or somebody would appear twice.
  const here = [...working, ...staff.filter((person) => !working.includes(person) && isOnLine(person))];
  const first = here.filter(isOther);
  // Leaves out whoever is in sight already. With A, B, C in sight and C and D off, only D remains.
  const later = (props.everybody ? staff : off).filter((person) => !here.includes(person) && isOther(person));
  // If A is the only one working and is the main person, nobody is left for the second question,
  // so the others show at once without a press.
  const isOpen = showsAll || first.length === 0;
  // Having left is checked before being off, so the note of an archived person says that they left
  // and not that they are off today.
  return (
    <View role="radiogroup" style={styles.tiles}>
      {[...first, ...(isOpen ? later : [])].map((person) => (
        <PersonTile
          key={person.id}
          person={person}
          chosen={props.chosen?.staffId === person.id}
          note={
            person.archived_at
              ? t('people.left')
              : working.includes(person)
                ? (person.role_label ?? '')
                : t('people.offToday')
          }
          onPress={() => props.onPick({ staffId: person.id, name: person.shortName })}
          style={styles.tile}
        />
      ))}
      {!isOpen && later.length > 0 && (
        <GhostButton onPress={() => setShowsAll(true)} style={styles.others}>
          {t('people.others')}
        </GhostButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: { flexGrow: 1, flexBasis: 150, minHeight: 56 },
  more: { alignSelf: 'flex-start' },
  others: { alignSelf: 'center', minHeight: 44 },
});
