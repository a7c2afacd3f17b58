/*
 * Lets a person tick what the tested printer will print. The ticks belong to the caller: a tap
 * goes out through `onToggle` and comes back as new `ticks`, and nothing is stored here until the
 * footer saves. Pairings and known printers are read from the registry only to explain the
 * consequences, as a note under a role or a hint below the list.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { MutedText, SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import type { PrinterDevice } from '../printerDevice';
import { useKnownPrinters, useStationPairings } from '../registry';
import { ROLE_ICONS } from '../roleIcons';
import { listPrinters, type PrinterRole, type RoleTicks, roleNote } from '../roles';
import { stepStyles } from './stepStyles';

/** What the new printer is for. */
export function RolesStep(props: {
  device: PrinterDevice;
  /**
   * Sets both which boxes appear and their order. With `['receipt']` there is a single box, and
   * the hint about a second printer stays away.
   */
  offered: readonly PrinterRole[];
  /**
   * Needs an entry for each offered role, as it is read by role below.
   */
  ticks: RoleTicks;
  /** The role that nobody else would take. */
  missing: PrinterRole | null;
  onToggle: (role: PrinterRole) => void;
}) {
  const t = useT();
  const pairings = useStationPairings();
  const known = useKnownPrinters();
  const { device, offered, ticks, missing } = props;
  // Compares by id, so the new printer may already be in the list without counting as another one.
  // An empty list counts as alone too, because `every` is true for it.
  const isAlone = listPrinters(pairings, known).every((printer) => printer.device.id === device.id);
  return (
    <View style={stepStyles.body}>
      {offered.map((role) => {
        // Depends on the tick as well as the pairings, so the note can change with each tap. Its
        // `kind` becomes part of the translation key: a new kind needs a text that ends in `Tpl`.
        const note = roleNote(pairings, device, role, ticks[role]);
        return (
          <RoleOption
            key={role}
            role={role}
            isTicked={ticks[role]}
            note={note && t(`printerSetup.roles.${note.kind}Tpl`, { name: note.name })}
            onPress={() => props.onToggle(role)}
          />
        );
      })}
      {missing && <Note tone="gold">{t(`printerSetup.roles.${missing}Required`)}</Note>}
      {isAlone && offered.includes('kitchen') && (
        <MutedText style={styles.hint}>{t('printerSetup.roles.secondHint')}</MutedText>
      )}
    </View>
  );
}

function RoleOption(props: {
  role: PrinterRole;
  isTicked: boolean;
  /**
   * Null leaves the line out, so the row has no empty gap.
   */
  note: string | null;
  onPress: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { role, isTicked } = props;
  // Icon, title and description all follow from the role. A new role needs an entry in
  // `ROLE_ICONS` and two texts, one under its own name and one with `Desc` added.
  const Icon = ROLE_ICONS[role];
  const title = t(`printerSetup.roles.${role}`);
  return (
    <Press
      role="checkbox"
      checked={isTicked}
      label={title}
      onPress={props.onPress}
      style={[
        styles.option,
        isTicked
          ? { borderColor: theme.text, backgroundColor: theme.chip }
          : { borderColor: theme.chipBorder },
      ]}
    >
      <View
        style={[
          styles.box,
          isTicked
            ? { borderColor: theme.chosen, backgroundColor: theme.chosen }
            : { borderColor: theme.chipBorder },
        ]}
      >
        {isTicked && <I.Check size={16} strokeWidth={3} color={theme.onChosen} />}
      </View>
      <View style={styles.words}>
        <Text style={styles.title}>{title}</Text>
        <SubText style={styles.about}>{t(`printerSetup.roles.${role}Desc`)}</SubText>
        {props.note && <MutedText style={styles.note}>{props.note}</MutedText>}
      </View>
      <Icon size={22} color={theme.textSub} />
    </Press>
  );
}

/**
 * Border widths stand here and only colours change with a tick, so a row keeps its size when it is
 * tapped.
 */
const styles = StyleSheet.create({
  option: {
    minHeight: 72,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderRadius: 16,
    borderWidth: 1.5,
  },
  box: {
    width: 24,
    height: 24,
    borderRadius: 8,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, gap: 1 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '700' },
  about: { fontSize: 13, lineHeight: 18 },
  note: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  hint: { fontSize: 13, lineHeight: 18 },
});
