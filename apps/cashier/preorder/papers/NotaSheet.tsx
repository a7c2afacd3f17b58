/*
 * Shows a preorder's nota on the screen as a drawn slip, and offers to print it where this device
 * can print. The nota is built asynchronously from the order, its mates of the same visit and the
 * outlet's settings, then rendered to printer bytes that PaperSlip draws. Printing doesn't reuse
 * those bytes: it goes through reprintPreorderNota, which builds the paper again.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTitipanSettings } from '../../api/titipan/useTitipanSettings';
import { useT } from '../../i18n/I18nProvider';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { RECEIPT_WIDTH, withPreviewNoRaster, withReceiptWidth } from '../../printer/escpos';
import { PaperSlip } from '../../printer/PaperSlip';
import { canPrintHere } from '../../printer/printSupport';
import { saidNumber } from '../../titipan/board/goodsWords';
import { useReprintBy } from '../../titipan/papers/useReprint';
import type { Preorder } from '../board/preorder';
import { orderedWith, preorderNota, reprintPreorderNota } from './printNotas';
import { renderPreorderNota } from './renderPreorderNota';

/** The customer's paper as it is now, also for those who have lost theirs where nothing can print. */
export function NotaSheet(props: {
  preorder: Preorder;
  all: readonly Preorder[];
  outlet: Outlet;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { preorder, all, outlet, onClose } = props;
  const settings = useTitipanSettings(outlet.id);
  const [bytes, setBytes] = useState<Uint8Array>();
  const reprint = useReprintBy((row) => reprintPreorderNota(row, all, { outlet, settings }));
  // Runs again when the order, the list, the outlet or the settings change. Until the new bytes
  // are there the former slip stays on the screen; before the first ones the tray is empty, at its
  // minimum height.
  useEffect(() => {
    // Belongs to this one run of the effect. A slow nota of an earlier run finds it true and can't
    // overwrite the slip of a later one, or set state after the sheet has closed.
    let isGone = false;
    void preorderNota(preorder, orderedWith(preorder, all), { outlet, settings }).then((nota) => {
      const draw = () => renderPreorderNota(nota);
      // The drawing is handed over as a function so that it runs inside both wrappers, with the
      // receipt's width and without raster. It is synchronous, as the nota was awaited before.
      // PaperSlip below gets the same width as its columns.
      if (!isGone) setBytes(withReceiptWidth(RECEIPT_WIDTH, () => withPreviewNoRaster(draw)));
    });
    return () => {
      isGone = true;
    };
  }, [preorder, all, outlet, settings]);
  // Closes first and doesn't wait for the print, so the outcome has to be shown by something other
  // than this sheet.
  const print = () => {
    onClose();
    void reprint(preorder);
  };
  return (
    <ModalSheet
      icon={I.Receipt}
      title={t('preorderNota.title', { nota: saidNumber(preorder) })}
      width={440}
      padBody={false}
      onClose={onClose}
      footer={
        canPrintHere() ? (
          <PrimaryCta label={t('preorderNota.print')} onPress={print} style={styles.go} />
        ) : (
          <PrimaryCta label={t('common.close')} onPress={onClose} style={styles.go} />
        )
      }
    >
      <View style={[styles.tray, { backgroundColor: theme.frameBg }]}>
        {bytes && <PaperSlip bytes={bytes} columns={RECEIPT_WIDTH} />}
      </View>
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  go: { flex: 1 },
  tray: { minHeight: 480, alignItems: 'center', padding: 20 },
});
