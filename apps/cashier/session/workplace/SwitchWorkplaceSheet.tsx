/*
 * Moves the device to another outlet in a sheet that first checks what still holds it here. `load`
 * reads the local state and, if nothing is in the way, the workplaces; its result decides between
 * an error, the checklist and the list of outlets. Picking an outlet runs `choose`, which closes
 * the sheet or keeps the reason for the refusal. After anything that may change the state, `load`
 * runs again.
 */
import type { Workplace } from '@meradin/wire/session/me';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type DevicePairing, getPairing } from '../../api/device/pairing';
import { translateApiError } from '../../api/http/translateApiError';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { lastKnownTenantName } from '../../api/storage/tenantNames';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { SheetSkeleton } from '../../kit/load/SheetSkeleton';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { LoadError } from '../../kit/settings/LoadError';
import { ProblemText } from '../../kit/text/ProblemText';
import { SubText, Text } from '../../kit/text/Text';
import { pairingFailureCopy } from '../../shell/notices/pairingFailureCopy';
import { SwitchChecklist } from './SwitchChecklist';
import { firstSwitchBlock, readSwitchState, type SwitchState } from './switchState';
import { switchWorkplace } from './switchWorkplace';
import { clearUnfinishedCarts } from './unfinishedCarts';
import { WorkplaceList } from './WorkplaceList';
import { fetchWorkplaces, isChoosable } from './workplaces';

/**
 * 'ready' and 'confirmCarts' carry the same data, so `{ ...view, kind }` goes from one to the
 * other without reading anything again.
 */
type Shown =
  | { kind: 'loading' }
  | { kind: 'failed'; error: unknown }
  | { kind: 'ready' | 'confirmCarts'; workplaces: Workplace[]; state: SwitchState; here: DevicePairing };

/** Moves the device to another outlet, once nothing of this one is left unfinished. */
export function SwitchWorkplaceSheet({ open, onClose }: { open: boolean; onClose: () => void }) {
  const t = useT();
  // `Body` exists only while the sheet is open, so each opening starts with a fresh load and
  // without old errors.
  return open ? (
    <ModalSheet onClose={onClose} title={t('switch.title')} icon={I.Store} width={560}>
      <Body onClose={onClose} />
    </ModalSheet>
  ) : null;
}

function Body({ onClose }: { onClose: () => void }) {
  const t = useT();
  const [view, setView] = useState<Shown>({ kind: 'loading' });
  const [busyOutletId, setBusyOutletId] = useState<string>();
  const [errors, setErrors] = useState<Partial<Record<string, string>>>({});

  // Doesn't go back to 'loading' by itself: after "check again" the checklist stays visible until
  // the new state is there. `here` is stored with the state, so later steps act on the outlet that
  // was examined.
  async function load() {
    const here = getPairing();
    if (!here) return;
    try {
      const state = await readSwitchState(here);
      // What is in the way is said first, also without the server.
      const workplaces = firstSwitchBlock(state) ? [] : await fetchWorkplaces();
      setView({ kind: 'ready', state, workplaces, here });
    } catch (error) {
      setView({ kind: 'failed', error });
    }
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: once, as the sheet opens
  useEffect(() => void load(), []);

  async function choose(tenantId: string, outletId: string) {
    setBusyOutletId(outletId);
    const result = await switchWorkplace(tenantId, outletId);
    // Cleared before the result is looked at, so that after a refusal the list can be used again.
    setBusyOutletId(undefined);
    if (result.ok) onClose();
    else setErrors({ [outletId]: result.code });
  }

  if (view.kind === 'loading') return <SheetSkeleton />;
  if (view.kind === 'failed') {
    const again = () => {
      // Without this the error would stay on screen while the new attempt runs.
      setView({ kind: 'loading' });
      void load();
    };
    return <LoadError message={translateApiError(view.error, t)} onRetry={again} />;
  }

  const { here, workplaces, state } = view;
  // The till knows them without the server, too. A business with one outlet often calls both the same.
  const outlet = getTillOutlet();
  // The set merges equal names and the filter drops missing ones: "Kopi" and "Kopi" give "Kopi",
  // while "Kopi" and "Pasar" give "Kopi · Pasar".
  const names = new Set([lastKnownTenantName(here.tenantId), outlet?.name]);
  const place = [...names].filter(Boolean).join(' · ');

  if (view.kind === 'confirmCarts') {
    return (
      <View style={styles.column}>
        <SubText style={styles.body}>{t('signOutBlocked.confirmBody')}</SubText>
        <PrimaryCta
          tone="danger"
          icon={I.Trash}
          label={t('switch.discardCarts')}
          onPress={() => {
            // The carts go first and the state is read afterwards. The result arrives as 'ready',
            // which also leaves this confirmation: to the list if nothing else blocks, otherwise
            // back to the checklist.
            clearUnfinishedCarts(here.outletId);
            void load();
          }}
        />
        <GhostButton onPress={() => setView({ ...view, kind: 'ready' })}>
          {t('signOutBlocked.confirmBack')}
        </GhostButton>
      </View>
    );
  }
  // Has to come before the list: `load` leaves `workplaces` empty when something blocks, and that
  // would read as "no other outlet". Discarding carts is offered only while no shift is open.
  if (firstSwitchBlock(state)) {
    return (
      <View style={styles.column}>
        <Text style={styles.heading}>{t('switch.block.title')}</Text>
        <SubText style={styles.body}>{t('switch.block.body', { place })}</SubText>
        <SwitchChecklist state={state} />
        {state.unfinishedCarts && !state.openShift && (
          <GhostButton
            tone="danger"
            icon={I.Trash}
            onPress={() => setView({ ...view, kind: 'confirmCarts' })}
          >
            {t('switch.discardCarts')}
          </GhostButton>
        )}
        <GhostButton icon={I.Refresh} onPress={() => void load()}>
          {t('switch.check')}
        </GhostButton>
      </View>
    );
  }

  // The outlet the device is at isn't a destination. Taking it out can change whether a business
  // is still worth listing, so `isChoosable` is asked a second time with the outlets that remain.
  const elsewhere = workplaces
    .filter(isChoosable)
    .map((each) => ({ ...each, outlets: each.outlets.filter(({ id }) => id !== here.outletId) }))
    .filter(isChoosable);
  // `choose` replaces the whole record with one entry, so there is at most one failure: the
  // latest. It stays visible during the next attempt, until that is refused too or the sheet
  // closes.
  const [failure] = Object.values(errors);
  const copy = failure ? pairingFailureCopy(failure) : null;
  return (
    <View style={styles.column}>
      <SubText style={styles.body}>
        {t('switch.currentAt')}: <Text style={styles.here}>{outlet?.name ?? '—'}</Text>
      </SubText>
      {elsewhere.length === 0 ? (
        <Text style={styles.body}>{t('switch.nothingElse')}</Text>
      ) : (
        <>
          <Text style={styles.heading}>{t('switch.moveTo')}</Text>
          <WorkplaceList
            flat
            workplaces={elsewhere}
            busyOutletId={busyOutletId}
            errors={errors}
            onPick={(tenantId, outletId) => void choose(tenantId, outletId)}
          />
          {copy && (
            <ProblemText style={styles.body}>
              {t(copy.body, copy.code ? { code: copy.code } : undefined)}
            </ProblemText>
          )}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 12 },
  heading: { fontSize: 16, lineHeight: 21, fontWeight: '700' },
  here: { fontWeight: '700' },
  body: { fontSize: 15, lineHeight: 22 },
});
