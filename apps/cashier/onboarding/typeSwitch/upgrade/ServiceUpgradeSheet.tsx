/*
 * Shows what turning an outlet into a service would change, asks for a confirmation and ends on a
 * page of next steps. The hook owns the phase and the requests, and the sheet derives its button,
 * notes and facts from that phase. What the owner decides about sample services is kept here
 * instead, so it outlives a reload of the preview. Once the server has agreed, the callback
 * records the switch and updates the catalog before the hook moves on to the done page.
 */
import type { UpgradeBlocker } from '@meradin/wire/onboarding/serviceUpgrade';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../../api/http/translateApiError';
import { reloadCatalog } from '../../../catalog/catalogStore';
import { ownPack, usePacks } from '../../../catalog/starterMenu/businessPacks';
import { seedTypePack } from '../../../catalog/starterMenu/seedTypePack';
import { firstPick } from '../../../catalog/starterMenu/starterPick';
import { itemWritten } from '../../../catalog/visibilitySignal';
import { useT } from '../../../i18n/I18nProvider';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { ModalSheet } from '../../../kit/modal/ModalSheet';
import { Note } from '../../../kit/settings/Note';
import { SkeletonRows } from '../../../kit/settings/SkeletonRows';
import { ToggleRow } from '../../../kit/settings/ToggleRow';
import { SubText, Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useToast } from '../../../kit/toast/useToast';
import { blockerText } from '../blockerText';
import { noteVerticalSwitched } from '../nextSteps';
import { useServiceUpgrade } from './useServiceUpgrade';

/**
 * Each pair holds the keys of a heading and its explanation. The order matters, since the number
 * on the page is the position plus one.
 */
const DONE_STEPS = [
  ['upg.done.step1', 'upg.done.step1Sub'],
  ['upg.done.step2', 'upg.done.step2Sub'],
  ['upg.done.step3', 'upg.done.step3Sub'],
] as const;

/** Turns an outlet that keeps what it sells into a service, and says what that changes. */
export function ServiceUpgradeSheet(props: { outlet: Outlet; type: string; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const { outlet, type, onClose } = props;
  // At 0 the toggle isn't drawn, so `adds` stays false and no pack is seeded.
  const sampleCount = firstPick(ownPack(usePacks(), type), {}).size;
  const [adds, setAdds] = useState(false);
  const [addFailed, setAddFailed] = useState(false);
  const { state, confirm, reload } = useServiceUpgrade({
    outletId: outlet.id,
    type,
    // The hook waits for this callback before it reports the result, so the button stays busy
    // until the catalog work is over. A null result comes from a preview that finds the outlet to
    // be a service already.
    async onDone(result) {
      // It is one already. What was asked for before that answer got lost is still to be done.
      if (!result && !adds) return onClose();
      noteVerticalSwitched(outlet.id, 'service');
      toast.show(t('upg.done'), { tone: 'success' });
      itemWritten();
      // An error is caught here because the switch itself has gone through. Thrown on, it would
      // reach the hook's own catch, and the sheet would show the change as refused.
      try {
        if (adds) await seedTypePack({ vertical: 'service', business_type: type });
        else await reloadCatalog();
      } catch {
        setAddFailed(true);
      }
      // After a null result the hook sends no 'result' event, so there will be no done page and
      // the sheet has to close itself.
      if (!result) onClose();
    },
  });
  const isBusy = state.phase === 'saving';
  // The 'form' phase can carry an error too, after a refused change; without one this is
  // undefined.
  const error = 'error' in state ? state.error : undefined;
  // These cases need a fresh preview before another try, so the button reloads instead of
  // confirming.
  const asksAgain = state.phase === 'failed' || state.phase === 'unsent' || Boolean(error);
  const preview = 'preview' in state ? state.preview : null;
  // The order of the cases counts: done comes first, then asking again, then submitting. While
  // loading there is no preview, which falls through to the submit button and keeps it disabled;
  // an ineligible preview gets the reload button.
  const foot =
    state.phase === 'done' ? (
      <PrimaryCta label={t('common.done')} onPress={onClose} style={styles.fill} />
    ) : asksAgain || preview?.eligible === false ? (
      <PrimaryCta label={t('upg.again')} onPress={reload} style={styles.fill} />
    ) : (
      <PrimaryCta
        label={t('upg.submit')}
        disabled={!preview?.eligible}
        busy={isBusy}
        onPress={() => void confirm()}
        style={styles.fill}
      />
    );
  // Without a close handler while saving, the sheet stays up until the answer is in. The facts
  // disappear on the done page because that phase carries no preview.
  return (
    <ModalSheet
      title={t(state.phase === 'done' ? 'upg.done' : 'upg.title')}
      subtitle={state.phase === 'done' ? undefined : t('upg.lead')}
      onClose={isBusy ? undefined : onClose}
      footer={foot}
    >
      <View style={styles.page}>
        {state.phase === 'loading' && <SkeletonRows />}
        {preview && (
          <>
            {preview.blockers.map((blocker) => (
              <Note key={blocker.code} tone="gold">
                {reasonOf(blocker, t)}
              </Note>
            ))}
            {preview.eligible && (
              <>
                {preview.services > 0 && (
                  <Text style={styles.fact}>{t('upg.servicesTpl', { count: preview.services })}</Text>
                )}
                {preview.archived > 0 && (
                  <Text style={styles.fact}>{t('upg.archivedTpl', { count: preview.archived })}</Text>
                )}
                <SubText style={styles.fact}>{t('upg.same')}</SubText>
                {preview.silent_tills > 0 && (
                  <Note tone="gold">{t('typeSwitch.silentTpl', { count: preview.silent_tills })}</Note>
                )}
                {sampleCount > 0 && (
                  <ToggleRow
                    label={t('upg.addTpl', { count: sampleCount })}
                    desc={t('upg.addHint')}
                    value={adds}
                    onChange={setAdds}
                    disabled={isBusy}
                    last
                  />
                )}
              </>
            )}
          </>
        )}
        {state.phase === 'unsent' && <Note tone="gold">{t('upg.unsentTpl', { count: state.count })}</Note>}
        {state.phase === 'saving' && state.isSlow && <Note tone="gold">{t('upg.slow')}</Note>}
        {Boolean(error) && <Note tone="danger">{translateApiError(error, t)}</Note>}
        {state.phase === 'done' && (
          <>
            {addFailed && <Note tone="gold">{t('upg.addFailed')}</Note>}
            {DONE_STEPS.map(([name, sub], at) => (
              <View key={name} style={styles.step}>
                <View style={[styles.number, { backgroundColor: theme.chip }]}>
                  <Text style={styles.digit}>{at + 1}</Text>
                </View>
                <View style={styles.fill}>
                  <Text style={styles.name}>{t(name)}</Text>
                  <SubText style={styles.sub}>{t(sub)}</SubText>
                </View>
              </View>
            ))}
          </>
        )}
      </View>
    </ModalSheet>
  );
}

/**
 * Money still owed is a reason that only this upgrade knows. It has to be caught before
 * blockerText, which would word an unknown code as a mix of outlets.
 */
const reasonOf = (blocker: UpgradeBlocker, t: ReturnType<typeof useT>): string =>
  blocker.code === 'still_owed' ? t('upg.owedTpl', { count: blocker.count }) : blockerText(blocker, t);

/**
 * `fill` is shared by the footer buttons and the text beside a step's number. The number's radius
 * of 14 is half its size of 28, which makes it a circle.
 */
const styles = StyleSheet.create({
  page: { gap: 12, paddingBottom: 8 },
  fill: { flex: 1 },
  fact: { fontSize: 15, lineHeight: 21 },
  step: { flexDirection: 'row', gap: 12 },
  number: { width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  digit: { fontSize: 14, lineHeight: 19, fontWeight: '700' },
  name: { fontSize: 16, lineHeight: 21, fontWeight: '700' },
  sub: { fontSize: 14, lineHeight: 20 },
});
