/*
 * Draws one paired printer with its name, roles, paper width, trial buttons and the way to forget
 * it. What is stored comes in through props and hooks, and changes go out to the registry and the
 * printer store; the card itself keeps only the name being typed, a refused role and whether the
 * forget sheet is open. News of a trial takes the place of the health problem below the buttons,
 * so the two never show together.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { Note } from '../../kit/settings/Note';
import { Segmented } from '../../kit/settings/Segmented';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { PrinterPillView } from '../PrinterPillView';
import { PAPER_WIDTH_OPTIONS, paperLabel, setPaperDotsFor, usePaperDots } from '../paperWidth';
import { addressOf, type PrinterDevice } from '../printerDevice';
import { usePrinterHealth } from '../printerHealth';
import { forgetPrinterNow, toggleRoleNow } from '../printerStore';
import { namePrinter, useStationPairings } from '../registry';
import { type ListedPrinter, type PrinterRole, rolesOf } from '../roles';
import { showSimulatedPaper } from '../simulatedPaper';
import { ForgetPrinterSheet } from './ForgetPrinterSheet';
import { PrinterTrouble } from './PrinterTrouble';
import { RoleChip } from './RoleChip';
import { useTrials } from './useTrials';

/**
 * Leaves out the simulated printer, whose link is named by a translated text instead. A serial
 * link is shown as Bluetooth too, so these words can't be used to tell transports apart.
 */
const LINKS: Record<Exclude<PrinterDevice['transport'], 'log'>, string> = {
  bluetooth: 'Bluetooth',
  lan: 'LAN',
  usb: 'USB',
  serial: 'Bluetooth',
};

/** One printer: how it is, what it is for, and a way to try it. */
export function PrinterCard({
  printer: { device, stations },
  roles,
}: {
  printer: ListedPrinter;
  /**
   * The roles offered on this screen, which may be fewer than the printer could have. The drawer
   * button needs the receipt role both offered here and served by this printer.
   */
  roles: readonly PrinterRole[];
}) {
  const t = useT();
  const dots = usePaperDots(device.id);
  const link = device.transport === 'log' ? t('printer.simulated.link') : LINKS[device.transport];
  // Worked out from the pairings on each render, not kept as state, so the chips follow when
  // another card takes a role over.
  const serves = rolesOf(useStationPairings(), device);
  const { status } = usePrinterHealth(device.id);
  const trials = useTrials(device);
  // The role that couldn't be changed, for the note under the chips. The next change that goes
  // through clears it.
  const [refused, setRefused] = useState<PrinterRole | null>(null);
  // A draft, taken from the device only when the card mounts. Typing doesn't rename anything until
  // keepName runs.
  const [name, setName] = useState(device.name);
  const [isForgetting, setForgetting] = useState(false);
  // The note explains why a role stays on here, so it has to go as soon as this printer no longer
  // serves that role. Without this it would stand until the next press on a chip.
  useEffect(() => {
    // Another printer took the role over.
    if (refused && !serves[refused]) setRefused(null);
  }, [refused, serves]);

  // Bound to both ways of finishing the field, so it must bear being run twice. Once the new name
  // has come back in the device, the comparison stops a second rename.
  const keepName = () => {
    const given = name.trim();
    // The field shows what is kept: " Dapur " becomes "Dapur", and a blank entry goes back to the
    // present name without renaming.
    setName(given || device.name);
    if (given && given !== device.name) namePrinter(device, given);
  };
  // The result is needed at once, so that a refusal can be shown: ok clears the note, anything
  // else names the role in it.
  const toggle = (role: PrinterRole) => setRefused(toggleRoleNow(device, role).ok ? null : role);
  return (
    <SettingsCard
      icon={I.Print}
      title={device.name}
      desc={[link, addressOf(device), ...stations].filter(Boolean).join(' · ')}
      right={<PrinterPillView printerId={device.id} />}
    >
      <SettingsRow label={t('printerCard.name')}>
        <View style={styles.name}>
          <TextField
            accessibilityLabel={t('printerCard.name')}
            value={name}
            onChangeText={setName}
            onDone={keepName}
            onSubmitEditing={keepName}
          />
        </View>
      </SettingsRow>
      <SettingsRow label={t('printerCard.roles')}>
        <View style={styles.chips}>
          {roles.map((role) => (
            <RoleChip key={role} role={role} on={serves[role]} onPress={() => toggle(role)} />
          ))}
        </View>
      </SettingsRow>
      {refused && <Note tone="gold">{t(`printerSetup.roles.${refused}Required`)}</Note>}
      <SettingsRow label={t('printerCard.paper')}>
        <Segmented
          options={PAPER_WIDTH_OPTIONS.map((paper) => ({
            id: paper.dots,
            label: paperLabel(paper.dots, t('printerCard.paperCols')),
          }))}
          value={dots}
          onChange={(next) => setPaperDotsFor(device.id, next)}
        />
      </SettingsRow>
      <View style={styles.acts}>
        <GhostButton icon={I.Print} disabled={trials.isBusy} onPress={trials.printTest}>
          {t('printerCard.test')}
        </GhostButton>
        {serves.receipt && roles.includes('receipt') && (
          <GhostButton icon={I.Inbox} disabled={trials.isBusy} onPress={trials.openDrawer}>
            {t('printerCard.openDrawer')}
          </GhostButton>
        )}
        {device.transport === 'log' && (
          <GhostButton icon={I.Receipt} onPress={showSimulatedPaper}>
            {t('printerCard.showPaper')}
          </GhostButton>
        )}
        <GhostButton icon={I.Trash} onPress={() => setForgetting(true)} style={styles.forget}>
          {t('printerCard.forget.cta')}
        </GhostButton>
      </View>
      {trials.news ? (
        <Note tone={trials.news.tone}>{trials.news.text}</Note>
      ) : (
        status.kind === 'problem' && <PrinterTrouble error={status.error} />
      )}
      <ForgetPrinterSheet
        open={isForgetting}
        name={device.name}
        kitchen={serves.kitchen && !serves.receipt}
        onCancel={() => setForgetting(false)}
        onConfirm={() => {
          // The sheet closes first and doesn't wait for the printer to be let go, which may take a
          // while if its link has to be closed.
          setForgetting(false);
          void forgetPrinterNow(device.id);
        }}
      />
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  name: { width: 260, maxWidth: '100%' },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  acts: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingVertical: 14 },
  forget: { marginLeft: 'auto' },
});
