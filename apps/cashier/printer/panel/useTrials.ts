/*
 * Runs the two trials of a printer card and folds their progress into one busy flag and one
 * message. The test reports through `phase` and the drawer through `drawer`; starting either
 * clears the other, so the message belongs to the latest trial.
 */
import { useEffect, useMemo, useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import type { SettingsTone } from '../../kit/settings/settingsTone';
import { tryDrawer } from '../kickDrawer';
import type { PrinterDevice } from '../printerDevice';
import { jobErrorLine } from '../printerErrors';
import { createSetupTestRunner, type SetupTestPhase } from '../setup/setupTest';

interface News {
  tone: SettingsTone;
  text: string;
}

/** Prints a test or opens the drawer, one at a time, and tells how it went. */
export function useTrials(device: PrinterDevice) {
  const t = useT();
  const [phase, setPhase] = useState<SetupTestPhase | null>(null);
  const [drawer, setDrawer] = useState<
    { kind: 'opening' | 'opened' } | { kind: 'failed'; error: string } | null
  >(null);
  // Made once, because `setPhase` never changes; the device is handed over at each start instead.
  const runner = useMemo(() => createSetupTestRunner(setPhase), []);
  // Cancels the runner when the card goes away.
  useEffect(() => runner.cancel, [runner]);

  // `phase` wins over `drawer`, which is why `openDrawer` has to clear it first: an old 'printed'
  // would otherwise hide 'opening'.
  const outcome = phase ?? drawer;
  // Keyed by the kinds of both trials, so a new kind without a message fails to compile. They are
  // functions, so only the message in use is translated.
  const news: Record<NonNullable<typeof outcome>['kind'], () => News> = {
    printing: () => ({ tone: 'navy', text: t('printerSetup.test.sendingTpl', { name: device.name }) }),
    printed: () => ({ tone: 'success', text: t('printerCard.tested') }),
    opening: () => ({ tone: 'navy', text: t('printerCard.drawerOpening') }),
    opened: () => ({ tone: 'success', text: t('printerSettings.statusToast.drawerKickSent') }),
    failed: () => ({
      tone: 'danger',
      text: outcome?.kind === 'failed' ? jobErrorLine(outcome.error, t) : '',
    }),
  };
  return {
    isBusy: outcome?.kind === 'printing' || outcome?.kind === 'opening',
    news: outcome && news[outcome.kind](),
    printTest() {
      setDrawer(null);
      runner.start(device);
    },
    openDrawer() {
      setPhase(null);
      setDrawer({ kind: 'opening' });
      tryDrawer().then(
        () => setDrawer({ kind: 'opened' }),
        (error: Error) => setDrawer({ kind: 'failed', error: error.message }),
      );
    },
  };
}
