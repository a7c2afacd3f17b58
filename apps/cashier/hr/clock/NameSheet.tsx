/*
 * Lets somebody say who they are by tapping their name, after correcting the kind of punch if need
 * be. NameSheet is open while its `kind` isn't null, and hands kind and id to onPick together;
 * closing is left to the caller. People, the grid of names, holds no state, so that ReportSheet
 * can use it with a choice that stays marked.
 */
import type { AttendanceToday, PunchKind } from '@meradin/wire/hr/attendance';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { Press } from '../../kit/Press';
import { Monogram } from '../../kit/phone/Monogram';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { KindChoice, kindsBeside } from './KindChoice';

/** For people whom the camera doesn't know yet: they tap their name, and it keeps the picture. */
export function NameSheet(props: {
  kind: PunchKind | null;
  people: AttendanceToday['employees'];
  onPick: (kind: PunchKind, id: string) => void;
  onClose: () => void;
}) {
  const t = useT();
  const { kind: asked } = props;
  // The choice is stored with the kind it was made under, so no effect is needed to reset it when
  // another button opens the sheet.
  const [chosen, choose] = useState<{ asked: PunchKind | null; kind: PunchKind }>();
  // Tapped 'in' and changed to 'out' gives 'out'. If the sheet is next opened with 'break_start',
  // the stored 'in' no longer matches and 'break_start' holds.
  const kind = chosen?.asked === asked ? chosen.kind : (asked ?? 'in');
  return (
    <ModalSheet
      open={asked !== null}
      onClose={props.onClose}
      icon={I.User}
      title={t('hr.clock.who')}
      subtitle={t('hr.clock.whoSub')}
      width={560}
    >
      <View style={styles.body}>
        <KindChoice
          kinds={kindsBeside(asked)}
          value={kind}
          onChange={(next) => choose({ asked, kind: next })}
        />
        <People people={props.people} onPick={(id) => props.onPick(kind, id)} />
      </View>
    </ModalSheet>
  );
}

/**
 * Leaving chosenId out means that a tap acts at once, and `selected` stays undefined. Null means
 * that one can be chosen but none is yet, so each name gets `selected` false.
 */
export function People(props: {
  people: AttendanceToday['employees'];
  chosenId?: string | null;
  onPick: (id: string) => void;
}) {
  const theme = useThemeOnly();
  return (
    <View style={styles.people}>
      {props.people.map(({ id, name }) => (
        <Press
          key={id}
          onPress={() => props.onPick(id)}
          selected={props.chosenId === undefined ? undefined : id === props.chosenId}
          style={[
            styles.person,
            {
              borderColor: id === props.chosenId ? theme.text : theme.chipBorder,
              backgroundColor: theme.surface,
            },
          ]}
        >
          <Monogram label={name} seed={id} size={36} />
          <Text numberOfLines={2} style={styles.name}>
            {name}
          </Text>
        </Press>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  body: { gap: 12, paddingBottom: 12 },
  people: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  person: {
    flexGrow: 1,
    flexBasis: '46%',
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 10,
    paddingVertical: 6,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  name: { flex: 1, fontSize: 15, lineHeight: 19, fontWeight: '600' },
});
