/*
 * Lays a sheet over the till that says how many changes are unsent, how the connection stands and
 * whether reloading is harmless, with buttons to retry and, if offered, to reload. What to show
 * and what the buttons do come in through the view; saveGuardCopy turns the counts and the
 * connection into a choice of texts. Nothing is saved or decided here.
 */
import { StyleSheet, View } from 'react-native';
import { saveGuardCopy, splitAtCount } from '../api/storage/saveGuard';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { fmtCount } from '../kit/format/count';
import { I, type IconComponent } from '../kit/icons/I';
import { ButtonSheet } from '../kit/modal/ButtonSheet';
import { ProblemText } from '../kit/text/ProblemText';
import { SubText, Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import type { SaveOverlayView } from './useSaveOverlay';

/** Keys of the texts where they aren't named after the state. */
const TEXTS: Partial<Record<string, string>> = { offlineWaiting: 'connect' };

/** Covers the till while the browser refuses to save: what is at stake, and the ways out. */
export function SaveBlockedOverlay(view: SaveOverlayView) {
  const t = useT();
  const theme = useThemeOnly();
  const { pendingCount: pending, unconfirmed, online, otherQueued } = view;
  // Yields three choices used below: which connection text to show, whether the count has a line
  // of its own, and which footer stands at the end.
  const copy = saveGuardCopy({ pending, unconfirmed, online, otherQueued });
  // The stem of two keys, to which Title and Body are added. The state offlineWaiting gives
  // saveGuard.connect and so saveGuard.connectTitle and saveGuard.connectBody; a state that isn't
  // in TEXTS is used under its own name, so a new one needs texts to match.
  const text = `saveGuard.${TEXTS[copy.connection] ?? copy.connection}`;
  // The translated sentence is cut where the count belongs, so the number can have its own colour
  // while each language keeps its word order.
  const [before, after] = splitAtCount(t('saveGuard.unsentTpl'));
  return (
    <ButtonSheet
      open={view.show}
      title={t('saveGuard.title')}
      icon={I.AlertTri}
      iconTone="rose"
      width={480}
      busy={view.retrying}
      beside={
        view.offerReload && (
          <GhostButton onPress={view.onReload} style={styles.button}>
            {t('saveGuard.reload')}
          </GhostButton>
        )
      }
      label={t('saveGuard.retry')}
      onPress={view.onRetry}
    >
      <View style={styles.rows}>
        {copy.countPlace === 'header' && (
          <Text style={styles.unsent}>
            {before}
            <Text style={[styles.unsent, { color: theme.tonesRose.fg }]}>{fmtCount(pending)}</Text>
            {after}
          </Text>
        )}
        <Row icon={online ? I.Cloud : I.CloudOff} title={t(`${text}Title`)} body={t(`${text}Body`)} />
        <Row
          icon={copy.footer === 'reloadSafe' ? I.Check : I.AlertTri}
          title={t(`saveGuard.${copy.footer}`)}
        />
        {view.retryFailed && <ProblemText style={styles.failed}>{t('saveGuard.retryFailed')}</ProblemText>}
      </View>
    </ButtonSheet>
  );
}

/**
 * The icon is renamed to Icon because JSX takes a lowercase tag for a built-in element. Without a
 * body, as in the footer row, just the title is shown.
 */
function Row({ icon: Icon, title, body }: { icon: IconComponent; title: string; body?: string }) {
  const theme = useThemeOnly();
  return (
    <View style={styles.row}>
      <Icon size={20} color={theme.textSub} />
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        {body && <SubText style={styles.body}>{body}</SubText>}
      </View>
    </View>
  );
}

/**
 * The nested count repeats the unsent style, so it differs from the words around it in colour
 * alone.
 */
const styles = StyleSheet.create({
  rows: { gap: 16 },
  unsent: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  row: { flexDirection: 'row', gap: 12 },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  body: { fontSize: 14, lineHeight: 20 },
  failed: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  button: { flex: 1 },
});
