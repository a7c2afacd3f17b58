/*
 * Asks for a last confirmation and lets whoever removes a person decide what ends with them:
 * serving, the tills that they alone use and the codes that carry their name. Tills and codes are
 * looked up when the sheet opens, and each gets a toggle. The choices stay in local state until
 * letPersonLeave sends them in one go. Left untouched, the toggles stop the serving, include the
 * person's own phones but not their other tills, and include every code found.
 */
import { shortName } from '@meradin/domain/text/shortName';
import type { ListedDevice } from '@meradin/wire/device/devices';
import type { QrCode } from '@meradin/wire/tables/qrCodes';
import { useEffect, useState } from 'react';
import { listTills, tillKind } from '../api/device/outletDevices';
import { clockNow } from '../api/http/serverClock';
import { useLocale, useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { formatRelative } from '../kit/format/formatRelative';
import { useAttempt } from '../kit/load/useAttempt';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { ToggleRow } from '../kit/settings/ToggleRow';
import { SubText } from '../kit/text/Text';
import { codesCarriedBy } from './codesCarriedBy';
import { PersonErrorText } from './PersonErrorText';
import { letPersonLeave } from './savePerson';
import type { TeamPerson } from './teamView';

/** Asks before someone can't sign in any more. */
export function LeaveSheet(props: {
  person: TeamPerson;
  businessId: string;
  /** Of whoever removes them. */
  outletIds: readonly string[];
  onBack: () => void;
  onLeft: () => void;
}) {
  const t = useT();
  const locale = useLocale();
  const { busy, error, attempt } = useAttempt();
  const { person } = props;
  const name = shortName(person.name);
  const [stopsServing, setStopsServing] = useState(true);
  // Undefined as long as the tills aren't known, also after a failed lookup; an empty list means
  // that there are none.
  const [tills, setTills] = useState<ListedDevice[]>();
  const [out, setOut] = useState<readonly string[]>([]);
  const [codes, setCodes] = useState<readonly QrCode[]>();
  // Codes are noted the other way round from tills: here are the exceptions. So codes that arrive
  // later are switched on without any further step.
  const [kept, setKept] = useState<readonly string[]>([]);
  // As a string the ids compare by value, so a new array with the same ids doesn't start the
  // lookup again. Splitting an empty string gives one empty entry, which filter(Boolean) takes
  // out.
  const outletIds = props.outletIds.join();
  useEffect(() => {
    // A failed lookup counts as no codes. If it stayed undefined, the button to confirm would be
    // busy forever.
    void codesCarriedBy(person.name, outletIds.split(',').filter(Boolean)).then(setCodes, () => setCodes([]));
  }, [person.name, outletIds]);
  useEffect(() => {
    void listTills().then(
      (all) => {
        // Tills that others use too aren't offered. Of two that are theirs alone, a phone of their
        // own and a counter till, both get a row but only the phone starts switched on.
        const theirs = all.filter(({ used_alone_by }) => used_alone_by === person.id);
        setTills(theirs);
        setOut(theirs.filter(({ is_own_phone }) => is_own_phone).map(({ id }) => id));
      },
      // The server then decides by itself.
      () => undefined,
    );
  }, [person.id]);
  // A till that was never seen goes by the time of its pairing.
  const whenUsed = ({ last_seen_at, paired_at }: ListedDevice) =>
    formatRelative(last_seen_at ?? paired_at, t, locale, clockNow());
  const leave = () =>
    attempt(async () => {
      // `devices` is undefined while the tills are unknown, which differs from an empty list,
      // where the user chose none. Of the codes a, b and c with b kept, a and c are sent. The
      // serving toggle starts as true, so person.serves has to be checked for those who never saw
      // it.
      await letPersonLeave(person, props.businessId, {
        devices: tills && out,
        stopsServing: person.serves && stopsServing,
        waiterCodes: codes?.map(({ id }) => id).filter((id) => !kept.includes(id)),
      });
      props.onLeft();
    });
  // Confirming waits for the codes but not for the tills. The rows come in the order serving,
  // tills, codes, and each checks whether a later group has rows before it counts as the last.
  return (
    <ModalSheet
      onClose={busy ? undefined : props.onBack}
      title={t('team.leave.titleTpl', { name })}
      footer={
        <>
          <GhostButton disabled={busy} onPress={props.onBack} style={{ flex: 1 }}>
            {t('common.cancel')}
          </GhostButton>
          <PrimaryCta
            tone="danger"
            label={t('team.leave.yes')}
            busy={busy || !codes}
            onPress={() => void leave()}
            style={{ flex: 1 }}
          />
        </>
      }
    >
      <SubText style={{ fontSize: 15, lineHeight: 22 }}>
        {t(person.kind === 'staff' ? 'team.leave.staffBody' : 'team.leave.memberBody')}
      </SubText>
      {person.serves && (
        <ToggleRow
          last={!tills?.length && !codes?.length}
          label={t('team.leave.serves')}
          desc={t('team.leave.servesDesc')}
          value={stopsServing}
          disabled={busy}
          onChange={setStopsServing}
        />
      )}
      {tills?.map((till, at) => (
        <ToggleRow
          key={till.id}
          last={at === tills.length - 1 && !codes?.length}
          label={t('team.leave.tillTpl', { till: t(tillKind(till)) })}
          desc={[
            till.outbox_pending ? t('tills.removeUnsentTpl', { n: till.outbox_pending }) : '',
            t('team.leave.tillDescTpl', { name, when: whenUsed(till) }),
          ]
            .filter(Boolean)
            .join(' ')}
          value={out.includes(till.id)}
          disabled={busy}
          onChange={(goes) =>
            setOut((now) => (goes ? [...now, till.id] : now.filter((id) => id !== till.id)))
          }
        />
      ))}
      {codes?.map(({ id, label }, at) => (
        <ToggleRow
          key={id}
          last={at === codes.length - 1}
          label={t('team.leave.codeTpl', { code: label ?? '' })}
          desc={t('team.leave.codeDesc')}
          value={!kept.includes(id)}
          disabled={busy}
          onChange={(goes) => setKept((now) => (goes ? now.filter((other) => other !== id) : [...now, id]))}
        />
      ))}
      <PersonErrorText error={error} />
    </ModalSheet>
  );
}
