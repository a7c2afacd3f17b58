import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { FormPart } from '../../kit/form/FormPart';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Segmented } from '../../kit/settings/Segmented';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { mainOf, pickPerson, secondOf, setSecondKind } from '../../order/linePeople';
import type { LinePerson } from '../../order/serviceLine';
import { StaffAvatar } from './StaffAvatar';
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
  const second = secondOf(people);
  const [asksSecond, setAsksSecond] = useState(second !== undefined);
  return (
    <>
      <FormPart label={props.label}>
        <PeopleTiles
          {...props}
          chosen={mainOf(people)}
          onPick={(person) => onChange(pickPerson(people, 'main', person))}
        />
        {!asksSecond && people.length > 0 && (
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
  everybody?: boolean;
  chosen?: LinePerson | undefined;
  onPick: (person: { staffId: string; name: string }) => void;
}) {
  const t = useT();
  const { working, off, staff } = useServiceStaff();
  const [showsAll, setShowsAll] = useState(false);
  const isOnLine = ({ id }: ServicePerson) => (props.people ?? []).some(({ staffId }) => staffId === id);
  const first = [...working, ...staff.filter((person) => !working.includes(person) && isOnLine(person))];
  const later = (props.everybody ? staff : off).filter((person) => !first.includes(person));
  const isOpen = showsAll || first.length === 0;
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

function PersonTile(props: { person: ServicePerson; chosen: boolean; note: string; onPress: () => void }) {
  const theme = useThemeOnly();
  const { person, chosen, note } = props;
  return (
    <Press
      role="radio"
      checked={chosen}
      label={person.shortName}
      onPress={props.onPress}
      style={[
        styles.tile,
        styles.person,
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
          <Text numberOfLines={1} style={[styles.note, { color: theme.textMuted }]}>
            {note}
          </Text>
        )}
      </View>
      {chosen && <I.Check size={18} />}
    </Press>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  tile: { flexGrow: 1, flexBasis: 150, minHeight: 56 },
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
  more: { alignSelf: 'flex-start' },
  others: { alignSelf: 'center', minHeight: 44 },
});
