/*
 * Lists the paired tills with who used them last, and lets any but this one be removed. The list
 * is read on opening, on each 'settings_changed' signal, on retry and when a removal is begun.
 * Pressing remove puts the till in `leaving`, which opens RemoveTillSheet; only its confirmation
 * calls the server and takes the row away.
 */
import type { ListedDevice } from '@meradin/wire/device/devices';
import { useCallback, useEffect, useState } from 'react';
import { removeDevice } from '../../../api/device/kitchenCode';
import { listTills, tillKind } from '../../../api/device/outletDevices';
import { getPairing } from '../../../api/device/pairing';
import { clockNow } from '../../../api/http/serverClock';
import { translateApiError } from '../../../api/http/translateApiError';
import { useOutlets } from '../../../api/outlet/useTillOutlet';
import { onCatalogStreamSignal } from '../../../api/stream/streamSignals';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { formatRelative } from '../../../kit/format/formatRelative';
import { I } from '../../../kit/icons/I';
import { LoadError } from '../../../kit/settings/LoadError';
import { Pill } from '../../../kit/settings/Pill';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { SettingsRow } from '../../../kit/settings/SettingsRow';
import { SkeletonRows } from '../../../kit/settings/SkeletonRows';
import { APP_VERSION } from '../../../shell/update/appVersion';
import { RemoveTillSheet } from './RemoveTillSheet';

/**
 * Every till of the business, so that one that was lost or sold can be shut out from here. `outdated` are the only
 * ones to be shown, since they hold up what somebody wants to switch on.
 */
export function PairedTills({ outdated }: { outdated?: readonly string[] }) {
  const t = useT();
  const locale = useLocale();
  const outlets = useOutlets();
  // Null until a first read succeeds, which is what the skeleton waits for. A later read that
  // fails leaves the list as it was and shows the error above it.
  const [tills, setTills] = useState<ListedDevice[] | null>(null);
  const [error, setError] = useState<unknown>(null);
  const [leaving, setLeaving] = useState<ListedDevice | null>(null);
  // Tells this device's own row, which gets a badge in place of the remove button.
  const here = getPairing()?.deviceId;

  // Both outcomes end in state, so callers needn't catch anything. The empty dependencies keep it
  // the same function, without which the effect below would read and subscribe anew on every
  // render.
  const read = useCallback(async () => {
    setError(null);
    await listTills().then(setTills, setError);
  }, []);
  useEffect(() => {
    void read();
    return onCatalogStreamSignal('settings_changed', () => void read());
  }, [read]);

  const nameOf = (till: ListedDevice) => t(tillKind(till));

  /** "Rani Puspita, 3 jam lalu · Tebet": what tells two of the same tablets apart. */
  function traceOf({ last_user, last_seen_at, paired_at, outlet_id, app_version }: ListedDevice) {
    // A till that has not been seen yet counts from when it was paired.
    const when = formatRelative(last_seen_at ?? paired_at, t, locale, clockNow());
    // With a single outlet its name would tell nothing apart. False and undefined are both
    // filtered out below.
    const outlet = outlets.length > 1 && outlets.find(({ id }) => id === outlet_id)?.name;
    // Shown only where it differs from the version that runs here.
    const version =
      app_version && app_version !== APP_VERSION && t('tills.versionTpl', { version: app_version });
    return [last_user ? `${last_user}, ${when}` : t('tills.seenTpl', { when }), outlet, version]
      .filter(Boolean)
      .join(' · ');
  }

  const listed = outdated ? tills?.filter(({ id }) => outdated.includes(id)) : tills;
  // While the list is loading `listed` has no length, so the card stays with its skeleton; it goes
  // away only once no outdated till is left.
  if (outdated && listed?.length === 0) return null;
  return (
    <SettingsCard
      icon={I.Monitor}
      title={t(outdated ? 'tills.outdated' : 'tills.title')}
      desc={t(outdated ? 'tills.outdatedDesc' : 'tills.desc')}
    >
      {!tills && !error && <SkeletonRows rows={2} />}
      {error !== null && <LoadError message={translateApiError(error, t)} onRetry={() => void read()} />}
      {listed?.map((till, at) => (
        <SettingsRow
          key={till.id}
          icon={till.form_factor === 'phone' ? I.Smartphone : I.Monitor}
          label={nameOf(till)}
          badge={till.id === here && <Pill tone="success">{t('tills.here')}</Pill>}
          desc={traceOf(till)}
          last={at === listed.length - 1}
          controlEnd
        >
          {(till.outbox_pending ?? 0) > 0 && (
            <Pill tone="gold">{t('tills.unsentTpl', { n: till.outbox_pending! })}</Pill>
          )}
          {till.id !== here && (
            <GhostButton
              tone="danger"
              onPress={() => {
                // This is the till as the list had it; the sheet looks up its unsent count in the
                // list read anew, and falls back on this one if the till is no longer there.
                setLeaving(till);
                // It may have sold since the list was read.
                void read();
              }}
            >
              {t('tills.remove')}
            </GhostButton>
          )}
        </SettingsRow>
      ))}
      {leaving && (
        <RemoveTillSheet
          name={`${nameOf(leaving)} · ${traceOf(leaving)}`}
          unsent={(tills?.find(({ id }) => id === leaving.id) ?? leaving).outbox_pending}
          onClose={() => setLeaving(null)}
          onConfirm={async () => {
            // If this rejects, the lines after it don't run: the row stays and so does the sheet.
            await removeDevice(leaving.id);
            // Takes the row away at once, without another read.
            setTills((now) => now?.filter(({ id }) => id !== leaving.id) ?? null);
            setLeaving(null);
          }}
        />
      )}
    </SettingsCard>
  );
}
