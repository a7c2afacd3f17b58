import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { addOrderNote } from '../../api/transactions/orderNotes';
import type { RecentOrder } from '../../api/transactions/recentOrders';
import { useT } from '../../i18n/I18nProvider';
import { TextAreaField } from '../../kit/form/TextAreaField';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { MutedText } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { NoteRow } from '../../shift/NoteRow';

const MOST_SIGNS = 500;

/** For what the next person has to know about this sale. Without a connection the note waits for one. */
export function NoteSheet({ order, onClose }: { order: RecentOrder; onClose: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  const [text, setText] = useState('');
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'txdetail.composer.saveError' });
  const note = text.trim();

  const save = () =>
    attempt(async () => {
      const sent = await addOrderNote(order.id, note);
      if (sent === 'queued') toast.show(t('txdetail.note.savedOffline'), { tone: 'warn' });
      onClose();
    });
  const write = (typed: string) => {
    setText(typed);
    setError(null);
  };

  return (
    <ButtonSheet
      busy={busy}
      onClose={onClose}
      title={t('txdetail.composer.title')}
      subtitle={t('payCorrection.orderTpl', { order: order.order_number })}
      icon={I.Pencil}
      width={520}
      label={t('txdetail.composer.save')}
      disabled={!note}
      onPress={save}
    >
      <View style={styles.body}>
        {problem && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={problem} alert />}
        <TextAreaField
          rows={4}
          value={text}
          onChangeText={busy ? undefined : write}
          maxLength={MOST_SIGNS}
          autoCapitalize="sentences"
          accessibilityLabel={t('txdetail.composer.title')}
          placeholder={t('txdetail.composer.placeholder')}
        />
        <MutedText style={styles.count}>
          {text.length}/{MOST_SIGNS}
        </MutedText>
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  body: { gap: 8 },
  count: { textAlign: 'right', fontSize: 13, lineHeight: 18, fontVariant: ['tabular-nums'] },
});
