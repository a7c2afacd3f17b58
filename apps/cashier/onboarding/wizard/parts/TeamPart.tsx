/*
 * Lists the people of the team, takes in new ones and opens the printer wizard. The rows and the
 * half-typed person live in the team module and are changed through its functions, so this
 * component keeps only whether the printer sheet is open. In a service business it also compares
 * the signed-in person with the service staff already known, to put the owner in the list at the
 * start or to offer a switch for it.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { shopKey } from '../../../i18n/shopKey';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { IconButton } from '../../../kit/controls/IconButton';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { Monogram } from '../../../kit/phone/Monogram';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { PrinterWizardSheet } from '../../../printer/setup/PrinterWizardSheet';
import { useHasPrinter } from '../../../printer/useHasPrinter';
import { useServiceStaff } from '../../../service/people/useServiceStaff';
import { useSession } from '../../../session/SessionContext';
import { roleName } from '../../../team/teamRoles';
import {
  addTypedPerson,
  beginWithOwner,
  removeTeamRow,
  setOwnerServes,
  typePerson,
  useTeamRows,
  useTypedPerson,
} from '../team';

/** Who else works there, each with a PIN already if they work the till, and the printer. */
export function TeamPart({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const theme = useThemeOnly();
  const rows = useTeamRows();
  // Changes only the description of the printer row; the wizard can be opened either way.
  const hasPrinter = useHasPrinter();
  const isFnb = outlet.vertical === 'fnb';
  // Only a place of the fnb kind is offered waiters.
  const roles = isFnb ? (['cashier', 'waiter', 'manager'] as const) : (['cashier', 'manager'] as const);
  // A role of null is a choice of its own: somebody who serves customers without a role at the
  // till. Only a service business gets the chip for it, and the switch for serving is hidden while
  // it is chosen, as it would say the same twice.
  const { name, role, serves } = useTypedPerson();
  const isService = outlet.vertical === 'service';
  const { staffId, staffName } = useSession().session;
  // The owner has a row only while they are to serve or were added, so the presence of this row is
  // also the value of the switch further down.
  const owner = rows.find((row) => row.role === 'owner');
  const { staff, isKnown } = useServiceStaff();
  // Archived people don't count, so a business whose staff are all archived is treated like one
  // without any.
  const known = staff.filter(({ archived_at }) => !archived_at);
  const isThere = known.some(({ user_id }) => user_id === staffId);
  // Being on the list is enough for the signed-in person, while anybody else has to be marked as
  // serving.
  const hasPeople = isThere || known.some((person) => person.serves);
  const [isPrinterOpen, setIsPrinterOpen] = useState(false);
  // The button is off while the name is blank; submitting from the keyboard comes here without
  // that check.
  const add = () => void addTypedPerson({ isService });
  // Waits for isKnown, because a list that is still loading looks just like an empty one and the
  // owner would be proposed although somebody serves already. Switching the owner off changes none
  // of the dependencies, so the effect doesn't put them back while the page stays open.
  useEffect(() => {
    if (isService && isKnown && !hasPeople) beginWithOwner({ id: staffId, name: staffName });
  }, [isService, isKnown, hasPeople, staffId, staffName]);
  // The small line under a name joins whatever applies: a cashier who serves and is saved shows
  // three parts with dots between them, and a row without a role begins with the text for serving
  // only. A row that is added already loses its remove button. The switch for the owner goes away
  // once they are among the staff or their row is added, since from then on it would have nothing
  // left to decide.
  return (
    <View style={styles.page}>
      {rows.map((row) => (
        <View key={row.id} style={[styles.row, { backgroundColor: theme.chip }]}>
          <Monogram label={row.name} size={40} />
          <View style={styles.texts}>
            <Text numberOfLines={1} style={styles.name}>
              {row.name}
            </Text>
            <SubText style={styles.role}>
              {[
                row.role ? roleName(row.role, t) : t('setup.team.servesOnly'),
                row.role && row.serves && t('setup.team.servesToo'),
                row.isAdded && t('setup.team.added'),
              ]
                .filter(Boolean)
                .join(' · ')}
            </SubText>
          </View>
          {row.pin !== '' && (
            <Text aria-label={t('setup.team.pinTpl', { pin: row.pin })} style={styles.pin}>
              {row.pin}
            </Text>
          )}
          {/* Whether the owner serves is a switch below. */}
          {!row.isAdded && row.role !== 'owner' && (
            <IconButton
              icon={I.X}
              size={18}
              label={t('setup.team.removeTpl', { name: row.name })}
              onPress={() => removeTeamRow(row.id)}
            />
          )}
        </View>
      ))}
      <View style={styles.form}>
        <TextField
          value={name}
          onChangeText={(text) => typePerson({ name: text })}
          placeholder={t(shopKey(outlet.vertical, 'setup.team.name'))}
          accessibilityLabel={t(shopKey(outlet.vertical, 'setup.team.name'))}
          purpose="personName"
          maxLength={120}
          onSubmitEditing={add}
          submitBehavior="submit"
          size="lg"
        />
        <View style={styles.roles}>
          {roles.map((each) => (
            <SelectChip
              key={each}
              label={roleName(each, t)}
              selected={each === role}
              onPress={() => typePerson({ role: each })}
            />
          ))}
          {isService && (
            <SelectChip
              label={t('setup.team.servesOnly')}
              selected={role === null}
              onPress={() => typePerson({ role: null })}
            />
          )}
        </View>
        {isService && role && (
          <ToggleRow
            label={t('setup.team.serves')}
            desc={t('setup.team.servesHint')}
            value={serves}
            onChange={(on) => typePerson({ serves: on })}
            last
          />
        )}
        <View style={styles.add}>
          <GhostButton icon={I.Plus} disabled={!name.trim()} onPress={add}>
            {t('setup.team.add')}
          </GhostButton>
        </View>
      </View>
      {isService && !isThere && !owner?.isAdded && (
        <ToggleRow
          label={t('setup.team.me')}
          desc={t('setup.team.servesHint')}
          value={owner !== undefined}
          onChange={(on) => setOwnerServes({ id: staffId, name: staffName }, on)}
          last
        />
      )}
      <SettingsRow
        icon={I.Print}
        label={t('setup.printer')}
        desc={t(hasPrinter ? 'setup.printerThere' : 'setup.printerNone')}
        onPress={() => setIsPrinterOpen(true)}
        last
      >
        <I.Chevron size={18} color={theme.textMuted} />
      </SettingsRow>
      <PrinterWizardSheet
        open={isPrinterOpen}
        vertical={isFnb ? 'fnb' : 'retail'}
        onClose={() => setIsPrinterOpen(false)}
      />
    </View>
  );
}

/**
 * `minWidth: 0` lets a long name be cut off instead of pushing the PIN out of the row. Tabular
 * digits give PINs of the same length the same width.
 */
const styles = StyleSheet.create({
  page: { gap: 10 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 60, padding: 10, borderRadius: 16 },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '700' },
  role: { fontSize: 13, lineHeight: 18 },
  pin: { fontSize: 20, lineHeight: 26, fontWeight: '700', letterSpacing: 3, fontVariant: ['tabular-nums'] },
  form: { gap: 10 },
  roles: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  add: { alignItems: 'flex-end' },
});
