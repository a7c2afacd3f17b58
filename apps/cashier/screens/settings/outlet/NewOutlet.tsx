/*
 * Lets a business open a further outlet, starting from the one at hand. The button mounts the
 * sheet afresh at each opening, so what was typed into a closed sheet is gone. The sheet fills in
 * zone and hours from the device and the source outlet, loads the staff who may be given the new
 * place, and sends it all in one request. Once the server answers with a name, the form gives way
 * to notes on what comes next.
 */
import { outletZoneOf } from '@meradin/domain/outlet/timeZone';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { openOutlet } from '../../../api/outlet/newOutlet';
import { fetchOutlets } from '../../../api/outlet/outlets';
import { listStaff, type StaffMember } from '../../../api/team/staff';
import { newClientEventId } from '../../../api/write/clientEventId';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { FormPart } from '../../../kit/form/FormPart';
import { TextField } from '../../../kit/form/TextField';
import { I } from '../../../kit/icons/I';
import { KeyboardScrollView } from '../../../kit/keyboard/KeyboardScrollView';
import { useAttempt } from '../../../kit/load/useAttempt';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Note } from '../../../kit/settings/Note';
import { ZoneRow, zoneOf } from '../../../kit/settings/ZoneRow';
import { OpeningRows, USUAL_HOURS } from './OpeningRows';

/** The way to another outlet of the business. */
export function NewOutletButton({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <View style={styles.button}>
      <GhostButton icon={I.Plus} onPress={() => setIsOpen(true)}>
        {t('newOutlet.open')}
      </GhostButton>
      {isOpen && <NewOutletSheet from={outlet} onClose={() => setIsOpen(false)} />}
    </View>
  );
}

function NewOutletSheet({ from, onClose }: { from: Outlet; onClose: () => void }) {
  const t = useT();
  // The initial object is built at each render, but state keeps the first one, so a second try
  // after a failure carries the same client_event_id. The zone is that of the device when
  // outletZoneOf knows it, otherwise that of the source outlet.
  const [place, setPlace] = useState({
    client_event_id: newClientEventId(),
    name: '',
    address_line1: '',
    timezone: outletZoneOf(Intl.DateTimeFormat().resolvedOptions().timeZone) ?? zoneOf(from),
  });
  // Equal hours, two missing ones included, mean open all day and become two empty strings.
  // Otherwise a missing hour is filled from the usual ones: an outlet with opens_at 10:00 and no
  // closing hour starts the form at 10:00 to 21:00.
  const [hours, setHours] = useState(
    from.opens_at === from.closes_at
      ? { opens: '', closes: '' }
      : { opens: from.opens_at || USUAL_HOURS.opens, closes: from.closes_at || USUAL_HOURS.closes },
  );
  const [bound, setBound] = useState<readonly StaffMember[]>([]);
  // Ids of the people who will get the new outlet; a tap on a chip adds or removes one.
  const [chosen, setChosen] = useState<readonly string[]>([]);
  const [opened, setOpened] = useState('');
  const { busy, problem, attempt } = useAttempt();
  // Both lists are needed before anybody can be preselected, hence the single wait. If either
  // fails, bound stays empty: the part about people isn't shown, user_ids goes out empty, and the
  // outlet can still be opened.
  useEffect(() => {
    Promise.all([listStaff(), fetchOutlets()]).then(
      ([staff, outlets]) => {
        // People without outlet ids are not offered here; a missing list counts as an empty one.
        const bound = staff.filter(({ outletIds = [] }) => outletIds.length > 0);
        setBound(bound);
        // Who keeps the books of the whole business goes on with it; whoever was to see one outlet sees that one.
        const keepsAll = ({ role, outletIds = [] }: StaffMember) =>
          role === 'accountant' && outlets.every(({ id }) => outletIds.includes(id));
        // With outlets A and B, an accountant who has both is preselected, an accountant who has B
        // alone is not, and neither is a cashier who has both. Those left out can still be tapped.
        setChosen(bound.filter(keepsAll).map(({ id }) => id));
      },
      () => undefined,
    );
  }, []);
  const edit = (part: Partial<typeof place>) => setPlace((now) => ({ ...now, ...part }));
  const open = () =>
    attempt(async () => {
      // The title and note afterwards use the name from the answer, not the typed one. If the
      // request throws, opened stays empty and the form keeps what was entered.
      const { name } = await openOutlet({
        ...place,
        opens_at: hours.opens,
        closes_at: hours.closes,
        source_outlet_id: from.id,
        user_ids: [...chosen],
      });
      setOpened(name);
    });
  // An empty string means nothing has been opened yet, so a name is what switches the sheet to its
  // last view.
  if (opened) {
    return (
      <ModalSheet
        title={t('newOutlet.openedTpl', { name: opened })}
        onClose={onClose}
        footer={<PrimaryCta label={t('common.close')} onPress={onClose} />}
      >
        <Note>{t('newOutlet.howTpl', { name: opened })}</Note>
        {/* A service shares its business with no other kind. */}
        {from.vertical !== 'service' && <Note>{t('newOutlet.otherType')}</Note>}
      </ModalSheet>
    );
  }
  return (
    <ModalSheet
      title={t('newOutlet.open')}
      subtitle={t('newOutlet.hint')}
      onClose={busy ? undefined : onClose}
      footer={
        <PrimaryCta
          label={t('newOutlet.submit')}
          disabled={!place.name.trim()}
          busy={busy}
          onPress={() => void open()}
        />
      }
    >
      <KeyboardScrollView contentContainerStyle={styles.form}>
        <FormPart
          label={t('outletSettings.name')}
          // Learnt only there, it would be too late: an outlet stays.
          hint={t(from.vertical === 'service' ? 'newOutlet.othersApart' : 'newOutlet.servicesApart')}
        >
          <TextField
            value={place.name}
            onChangeText={(name) => edit({ name })}
            accessibilityLabel={t('outletSettings.name')}
            maxLength={80}
            size="lg"
          />
        </FormPart>
        <FormPart label={t('outletSettings.address')}>
          <TextField
            value={place.address_line1}
            onChangeText={(address_line1) => edit({ address_line1 })}
            accessibilityLabel={t('outletSettings.address')}
            maxLength={200}
            size="lg"
          />
        </FormPart>
        <View>
          <OpeningRows
            hours={hours}
            usual={() => USUAL_HOURS}
            onChange={(part) => setHours((now) => ({ ...now, ...part }))}
          />
          <ZoneRow zone={place.timezone} onChange={(timezone) => edit({ timezone })} />
        </View>
        {bound.length > 0 && (
          <FormPart label={t('newOutlet.who')}>
            <View style={styles.people}>
              {bound.map(({ id, displayName }) => (
                <SelectChip
                  key={id}
                  label={displayName}
                  selected={chosen.includes(id)}
                  onPress={() =>
                    setChosen((now) => (now.includes(id) ? now.filter((each) => each !== id) : [...now, id]))
                  }
                />
              ))}
            </View>
          </FormPart>
        )}
        {problem && <Note tone="danger">{problem}</Note>}
      </KeyboardScrollView>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  button: { alignItems: 'flex-start' },
  form: { gap: 16, paddingBottom: 8 },
  people: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
