import type { VoucherBatch } from '@meradin/wire/customers/voucherBatches';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { endVoucher, endVouchers } from '../../api/customers/voucherBatches';
import { translateApiError } from '../../api/http/translateApiError';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { customerWords } from '../../i18n/customerWords';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { type AppLocale, langToLocale } from '../../i18n/lang';
import { type Translate, translate } from '../../i18n/translate';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { TwoTapButton } from '../../kit/controls/TwoTapButton';
import { outletDayTime } from '../../kit/format/days';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import { canCopyText, copyText } from '../../platform/media/copyText';
import { canShareText, shareText } from '../../platform/media/shareText';
import { loadPrintLang } from '../../printer/printLang';
import { ensureCanPrint } from '../../printer/printSupport';
import { enqueuePrint } from '../../printer/queue';
import { printedBusinessName } from '../../shell/printedBusinessName';
import { offerClock } from '../offerClock';
import { voucherSlips, voucherText } from './voucherSlip';

/** The codes that were made in one go: to print, to send and to end. */
export function VouchersSheet(props: { batch: VoucherBatch; onChange: () => void; onClose: () => void }) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = useLocale();
  const outlet = useTillOutlet();
  const [ending, setEnding] = useState<string | null>(null);
  const { batch } = props;
  const { value_minor, valid_to, vouchers } = batch;
  const unused = vouchers.filter(({ status }) => status === 'unused').map(({ code }) => code);
  const paperIn = (words: { t: Translate; locale: AppLocale }) => ({
    business: printedBusinessName(outlet?.name ?? ''),
    batch,
    t: words.t,
    until: valid_to
      ? words.t('vouchers.untilTpl', {
          // Somebody may find the slip in a drawer next year.
          day: outletDayTime(valid_to, offerClock([]).utcOffsetMin, words.locale, true),
        })
      : '',
  });
  const print = async (codes: readonly string[]) => {
    if (!ensureCanPrint()) return;
    const label = `${t('vouchers.word')} ${fmtIDR(value_minor)}`;
    const lang = await loadPrintLang();
    const paper = paperIn({ t: (key, params) => translate(key, lang, params), locale: langToLocale(lang) });
    enqueuePrint({ kind: 'summary', label, payload: voucherSlips(paper, codes) });
    toast.show(t('tx.toast.printing'));
  };
  const send = async (code: string) => {
    const message = voucherText(paperIn(await customerWords(outlet?.message_locale)), code);
    const copy = () =>
      copyText(message).then(
        () => toast.show(t('vouchers.copied'), { tone: 'success' }),
        () => toast.show(message, { wrap: true, ms: 8000 }),
      );
    await (canShareText() ? shareText(message, t('vouchers.word')).catch(copy) : copy());
  };
  const end = async (what: string, work: Promise<void>) => {
    setEnding(what);
    try {
      await work;
      props.onChange();
    } catch (error) {
      toast.show(translateApiError(error, t, 'vouchers.endFailed'), { tone: 'danger', wrap: true });
      props.onChange();
    }
    setEnding(null);
  };
  return (
    <ModalSheet
      width={560}
      title={`${t('vouchers.word')} ${fmtIDR(value_minor)}`}
      subtitle={paperIn({ t, locale }).until}
      onClose={props.onClose}
      footer={
        unused.length > 0 && (
          <PrimaryCta
            icon={I.Print}
            label={t('vouchers.printTpl', { n: unused.length })}
            onPress={() => void print(unused)}
            style={styles.print}
          />
        )
      }
    >
      {unused.length > 1 && (
        <TwoTapButton
          danger
          label={t('vouchers.endAll')}
          confirm={t('vouchers.endAllSureTpl', { n: unused.length })}
          disabled={ending !== null}
          onConfirmed={() => void end(batch.id, endVouchers(batch.id))}
          style={styles.all}
        />
      )}
      {vouchers.map(({ id, code, status }) => (
        <View key={id} style={[styles.row, { borderColor: theme.rowRule }]}>
          <Text selectable style={[styles.code, status !== 'unused' && { color: theme.textMuted }]}>
            {code}
          </Text>
          {status === 'unused' ? (
            <View style={styles.acts}>
              {(canShareText() || canCopyText()) && (
                <GhostButton onPress={() => void send(code)}>{t('vouchers.send')}</GhostButton>
              )}
              <TwoTapButton
                danger
                label={t('vouchers.end')}
                confirm={t('vouchers.endSure')}
                disabled={ending !== null}
                onConfirmed={() => void end(code, endVoucher(code))}
              />
            </View>
          ) : (
            <MutedText style={styles.state}>{t(`vouchers.state.${status}`)}</MutedText>
          )}
        </View>
      ))}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  print: { flex: 1 },
  all: { alignSelf: 'flex-end', marginBottom: 8 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    borderBottomWidth: 1,
  },
  code: { fontSize: 17, lineHeight: 22, fontWeight: '700', letterSpacing: 1.5 },
  acts: { flexDirection: 'row', gap: 8 },
  state: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
});
