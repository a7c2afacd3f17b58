/*
 * Shows one spending entry with its receipt pictures, facts and earlier labels, and offers the
 * actions that its kind and the user's permissions allow. Kind, payee and voided state are worked
 * out first, and they decide which photos are loaded, which facts appear and which buttons stand
 * at the foot. Undoing and adding a photo happen in sheets opened from here, while explaining is
 * left to the parent through `onExplain`. After an undo the parent is told through `onChanged`.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { commitReceiptPhoto } from '../../api/payment/commitReceiptPhoto';
import type { PengeluaranEntry } from '../../api/shift/spending';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { Pill } from '../../kit/phone/Pill';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { FittedAmount } from '../../payment/FittedAmount';
import { useCan } from '../../session/permissions/useCan';
import { ReceiptPhotoSheet } from '../../shift/movements/photos/ReceiptPhotoSheet';
import { ReceiptPicture } from '../../shift/movements/photos/ReceiptPicture';
import { useReceiptPhotos } from '../../shift/movements/photos/useReceiptPhotos';
import { isPaidToStaff, isUnclear } from './spendingRows';
import { UndoSheet } from './UndoSheet';
import type { SpendingTexts } from './useSpendingTexts';

/** One thing that was spent: its receipt, its facts, and what can be put right. */
export function EntryDetail(props: {
  entry: PengeluaranEntry;
  texts: SpendingTexts;
  /** How many wait for an explanation, once that is known. */
  unclearCount: number | undefined;
  onExplain: () => void;
  onChanged: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { entry, texts, unclearCount, onExplain, onChanged } = props;
  const isPayOut = entry.kind === 'till';
  // Only a pay-out from the till or an expense can have its own receipt here; for other kinds no
  // photos are asked for and none can be added.
  const isOriginal = isPayOut || entry.kind === 'expense';
  // Names the kind of record for loading photos and for saving a new one, so both reach the same
  // record. Other kinds fall to `expense` too, but without effect, because `isOriginal` bars them
  // from both uses.
  const photoOf = isPayOut ? 'till_movement' : 'expense';
  const { entry_id: id, client_event_id: clientEventId, has_receipt_photo } = entry;
  // A hook has to run on every render, so an entry without its own receipt passes an empty object
  // instead of skipping the call.
  const photos = useReceiptPhotos(photoOf, isOriginal ? { id, clientEventId, has_receipt_photo } : {});
  // A single state for both sheets, so they can never be open together.
  const [sheet, setSheet] = useState<'photo' | 'undo' | null>(null);
  const isStaff = isPaidToStaff(entry);
  // Paying staff has its own permission, and undoing such a payment asks for that one. The answer
  // does not matter for a pay-out, whose button is shown either way.
  const mayUndo = useCan(isStaff ? 'service.commission.pay' : 'cash.pay_out');
  const needsWord = isUnclear(entry);
  const label = texts.labelOf(entry);
  // `||` and not `??`, so that an empty note or label also gives way to the next choice.
  const title = entry.note || label || t('pg.kat.noNote');
  // Facts without a value are skipped when drawn, so each line can simply yield undefined where it
  // does not apply. An expense with `written_at` shows its day separately, because the line with
  // the person then tells when it was written down. Without `written_at` that line falls back to
  // `at`.
  const facts: [string, string | undefined][] = [
    [t('pgFix.fact.kind'), label || undefined],
    [t('pgFix.fact.day'), entry.written_at && entry.kind === 'expense' ? texts.dayOf(entry.day) : undefined],
    [
      t(isPayOut ? 'pgFix.fact.taken' : 'pgFix.fact.paid'),
      `${entry.actor_name}, ${texts.dayTimeOf(entry.written_at ?? entry.at)}`,
    ],
    [t('pgFix.fact.from'), texts.sourceOf(entry)],
    [
      t('pgFix.fact.voided'),
      entry.voided_at && `${entry.voided_by_name}, ${texts.dayTimeOf(entry.voided_at)}`,
    ],
    [t('pgFix.reason'), entry.void_reason],
  ];
  // A voided entry loses its foot, and with it undoing and explaining, but a missing photo can
  // still be added. Only a pay-out can be explained: the button is prominent while the entry is
  // unclear and plain once it has a label. The count goes into its text from 2 upwards, so 3
  // waiting are named, while 1 or a count not yet known gives the simple wording.
  return (
    <View style={styles.all}>
      <ScrollView style={styles.fill} contentContainerStyle={styles.content}>
        <View style={styles.head}>
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          {needsWord && <Pill tone="warning">{t('pgFix.unclear')}</Pill>}
          {entry.voided && <Pill tone="danger">{t(isPayOut ? 'pgFix.notHappened' : 'pgFix.voided')}</Pill>}
        </View>
        <FittedAmount
          amount={entry.amount_minor}
          size={38}
          lineHeight={48}
          room={300}
          color={theme.text}
          symbolColor={theme.textMuted}
        />
        {photos.uris.map((uri) => (
          <ReceiptPicture key={uri} uri={uri} height={240} />
        ))}
        {photos.status === 'failed' && (
          <GhostButton onPress={photos.retry}>{t('receiptPhoto.loadFailed')}</GhostButton>
        )}
        <View>
          {facts.map(
            ([name, value]) =>
              value && (
                <View key={name} style={styles.fact}>
                  <MutedText style={styles.name}>{name}</MutedText>
                  <Text style={styles.value}>{value}</Text>
                </View>
              ),
          )}
          {entry.changes?.map(({ before, purpose, by_name, at }) => (
            <View key={at} style={styles.change}>
              <Text style={styles.changed}>
                {[before, purpose]
                  .map((said) => texts.labelOf({ purpose: said }) || t('pgFix.unclear'))
                  .join(' → ')}
              </Text>
              <MutedText style={styles.name}>
                {t('pgFix.changedByTpl', { name: by_name, time: texts.dayTimeOf(at) })}
              </MutedText>
            </View>
          ))}
          {entry.is_unproven && (
            <Text style={[styles.name, { color: theme.tonesGold.fg }]}>{t('audit.unproven')}</Text>
          )}
        </View>
        {isOriginal && photos.status === 'none' && (
          <GhostButton icon={I.Camera} testID="add-photo" onPress={() => setSheet('photo')}>
            {t('pgFix.addPhoto')}
          </GhostButton>
        )}
      </ScrollView>
      {(isOriginal || isStaff) && !entry.voided && (
        <View style={[styles.foot, { borderColor: theme.rowRule }]}>
          {(isPayOut || mayUndo) && (
            <GhostButton testID="wrong" onPress={() => setSheet('undo')} style={!isPayOut && styles.fill}>
              {t(isPayOut ? 'pgFix.wrong.action' : 'pgFix.void.cta')}
            </GhostButton>
          )}
          {isPayOut &&
            (needsWord ? (
              <PrimaryCta
                testID="explain"
                label={
                  unclearCount === undefined || unclearCount < 2
                    ? t('pg.uncat.action')
                    : t('pgFix.explainTpl', { n: unclearCount })
                }
                onPress={onExplain}
                style={styles.fill}
              />
            ) : (
              <GhostButton testID="explain" onPress={onExplain} style={styles.fill}>
                {t('pgFix.recat')}
              </GhostButton>
            ))}
        </View>
      )}
      {sheet === 'undo' && (
        <UndoSheet
          entry={entry}
          title={title}
          onClose={() => setSheet(null)}
          onDone={() => {
            // Reached only when the undo went through. Closing the sheet by hand takes the other
            // path and does not tell the parent, as nothing has changed then.
            setSheet(null);
            onChanged();
          }}
        />
      )}
      {sheet === 'photo' && (
        <ReceiptPhotoSheet
          picture={null}
          onChange={(picture) => picture && void commitReceiptPhoto({ kind: photoOf, id }, picture)}
          onClose={() => setSheet(null)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  all: { flex: 1 },
  fill: { flex: 1 },
  content: { gap: 12, padding: 16 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  title: { flexShrink: 1, fontSize: 18, lineHeight: 24, fontWeight: '700' },
  fact: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 16, paddingVertical: 4 },
  name: { fontSize: 14, lineHeight: 20 },
  value: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600', textAlign: 'right' },
  change: { paddingVertical: 6 },
  changed: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  foot: { flexDirection: 'row', gap: 8, padding: 16, paddingTop: 12, borderTopWidth: 1 },
});
