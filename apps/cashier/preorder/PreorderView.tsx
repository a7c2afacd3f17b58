import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../api/http/translateApiError';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { preorderBoard } from '../api/preorder/board';
import { markPreorderReady } from '../api/preorder/preorders';
import { useT } from '../i18n/I18nProvider';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { BoardFrame } from '../titipan/board/BoardFrame';
import { collectedToday } from '../titipan/board/boardRules';
import type { BoardChip } from '../titipan/board/boardViews';
import { CollectedToday } from '../titipan/board/CollectedToday';
import { isOpenGoods } from '../titipan/board/goods';
import { saidNumber } from '../titipan/board/goodsWords';
import { useTitipanSettings } from '../titipan/board/useGoods';
import { useWords } from '../titipan/board/useWords';
import { ReturnSheet } from '../titipan/endings/ReturnSheet';
import { GoodsMenu } from '../titipan/handover/GoodsMenu';
import { PayAheadSheet } from '../titipan/handover/PayAheadSheet';
import { useReprintBy } from '../titipan/papers/useReprint';
import type { Preorder } from './board/preorder';
import {
  isFoundBy,
  listsOf,
  type PreorderActs,
  type PreorderLists,
  sectionsOf,
} from './board/preorderSections';
import { usePreorders } from './board/usePreorders';
import { DateSheet } from './changes/DateSheet';
import { SplitSheet } from './changes/SplitSheet';
import { CancelSheet } from './endings/CancelSheet';
import { ForfeitSheet } from './endings/ForfeitSheet';
import { UnavailableSheet } from './endings/UnavailableSheet';
import { reprintPreorderNota } from './papers/printVisitNotas';
import { PickupPaper } from './pickup/PickupPaper';

/** What customers have ordered: what must come, who can take something now, and who gets money back. */
export function PreorderView() {
  const outlet = useTillOutlet();
  return outlet ? <PreorderBoard key={outlet.id} outlet={outlet} /> : null;
}

type Asked = {
  sheet: 'menu' | 'date' | 'cancel' | 'forfeit' | 'unavailable' | 'return' | 'pay' | 'split';
  id: string;
};

function PreorderBoard({ outlet }: { outlet: Outlet }) {
  const t = useT();
  const toast = useToast();
  const words = useWords(outlet, useTitipanSettings(outlet.id));
  const preorders = usePreorders(outlet.id);
  const [query, setQuery] = useState('');
  const [filter, setFilter] = useState<'late' | 'action' | null>(null);
  const [chosenId, choose] = useState<string | null>(null);
  const [asked, ask] = useState<Asked | null>(null);
  const pressMain = useRef<() => void>(undefined);
  const all = preorders ?? [];

  const acts = useMemo(
    (): PreorderActs => ({
      markReady: async (preorder) => {
        const nota = saidNumber(preorder);
        try {
          const outcome = await markPreorderReady(preorder, preorder.goods_qty);
          const key = outcome === 'newer_mark' || outcome === 'closed' ? 'markIgnored' : 'marked';
          const tone = key === 'marked' ? 'success' : 'warn';
          toast.show(t(`preorderBoard.${key}`, { nota, name: preorder.customer_name }), { tone });
        } catch (error) {
          toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
        }
      },
      putOff: ({ order_id }) => ask({ sheet: 'date', id: order_id }),
    }),
    [t, toast],
  );

  const lists = useMemo(() => listsOf(preorders ?? []), [preorders]);
  const shown = useMemo((): PreorderLists => {
    const found = (key: keyof PreorderLists) =>
      filter && filter !== key ? [] : lists[key].filter((each) => isFoundBy(each, query, words.locale));
    return {
      ...{ late: found('late'), come: found('come'), waiting: found('waiting') },
      ...{ ready: found('ready'), action: found('action') },
      // Who has fetched something is only there for whoever looks for them.
      gone: query.trim() === '' ? [] : found('gone'),
    };
  }, [lists, query, filter, words.locale]);
  const sections = useMemo(() => sectionsOf(shown, words, acts), [shown, words, acts]);

  const hits = [...shown.late, ...shown.come, ...shown.waiting, ...shown.ready, ...shown.action];
  const onlyId = query.trim().length >= 3 && hits.length === 1 ? hits[0]!.order_id : undefined;
  useEffect(() => {
    if (onlyId) choose(onlyId);
  }, [onlyId]);
  const chosen = all.find(({ order_id }) => order_id === chosenId);
  const subject = all.find(({ order_id }) => order_id === asked?.id);
  const close = () => {
    choose(null);
    setQuery('');
  };

  const today = collectedToday(
    { received: [], started: [], ready: [], collected: all.filter(({ status }) => status === 'collected') },
    words.time,
  );
  const chip = (key: 'late' | 'action', dot: BoardChip['dot']): BoardChip[] => {
    const count = lists[key].length;
    const onPress = () => setFilter(filter === key ? null : key);
    const about = { key, dot, count, onPress, isActive: filter === key };
    return count > 0 || filter === key ? [{ ...about, label: t(`preorderBoard.list.${key}`) }] : [];
  };
  const empty = (key: string) =>
    t(query === '' ? key : hits.length > 0 ? 'preorderBoard.elsewhere' : 'titipanBoard.noFind');

  return (
    <>
      <BoardFrame
        columns={[
          {
            ...{ key: 'coming', label: t('preorderBoard.coming'), sections: sections.coming },
            empty: empty('preorderBoard.noneComing'),
          },
          {
            ...{ key: 'shelf', label: t('titipanBoard.shelf'), sections: sections.shelf },
            empty: empty('titipanBoard.noShelf'),
          },
        ]}
        firstColumn={lists.ready.length > 0 ? 'shelf' : 'coming'}
        search={{
          label: t('preorderBoard.search'),
          value: query,
          onChange: setQuery,
          onSubmit: () => pressMain.current?.(),
        }}
        chips={[...chip('late', 'rose'), ...chip('action', 'gold')]}
        chosenId={chosen?.order_id ?? null}
        onChoose={choose}
        paperLabel={chosen ? saidNumber(chosen) : t('titipanBoard.collectedToday')}
        onClosePaper={close}
        paper={
          chosen ? (
            <PickupPaper
              key={chosen.order_id}
              {...{ chosen, all, words, acts, pressMain }}
              back={{ label: t('titipanBoard.collectedToday'), count: today.length, onPress: close }}
              onMenu={() => ask({ sheet: 'menu', id: chosen.order_id })}
              onRefund={() => ask({ sheet: 'cancel', id: chosen.order_id })}
              onGiveBack={() => ask({ sheet: 'return', id: chosen.order_id })}
              onGone={close}
            />
          ) : (
            <CollectedToday goods={today} words={words} onChoose={choose} />
          )
        }
      />
      {asked && subject && (
        <Sheets
          outlet={outlet}
          asked={asked}
          preorder={subject}
          words={words}
          onAsk={(sheet) => ask({ sheet, id: subject.order_id })}
          onClose={() => ask(null)}
          onGone={close}
          onChoose={choose}
        />
      )}
    </>
  );
}

function Sheets(props: {
  outlet: Outlet;
  asked: Asked;
  preorder: Preorder;
  words: ReturnType<typeof useWords>;
  onAsk: (sheet: Asked['sheet']) => void;
  onClose: () => void;
  onGone: () => void;
  onChoose: (orderId: string) => void;
}) {
  const { preorder, words, onAsk, onClose, onGone } = props;
  const { t } = words;
  const about = { preorder, words, onClose };
  const { outlet } = props;
  const settings = useTitipanSettings(outlet.id);
  const reprint = useReprintBy((row) => reprintPreorderNota(row, { outlet, settings }));
  switch (props.asked.sheet) {
    case 'date':
      return <DateSheet {...about} />;
    case 'cancel':
      return <CancelSheet {...about} onGone={onGone} />;
    case 'forfeit':
      return <ForfeitSheet {...about} onGone={onGone} />;
    case 'unavailable':
      return <UnavailableSheet {...about} />;
    case 'split':
      return (
        <SplitSheet
          {...about}
          onSplit={(id) => {
            onClose();
            props.onChoose(id);
          }}
        />
      );
    case 'pay':
      return (
        <PayAheadSheet
          goods={preorder}
          settings={settings}
          onPaid={() => void preorderBoard.refresh(preorder.outlet_id)}
          onClose={onClose}
        />
      );
    case 'return':
      return <ReturnSheet goods={preorder} words={words} onClose={onClose} />;
    default:
      return (
        <GoodsMenu
          title={`${saidNumber(preorder)} ${preorder.customer_name}`}
          entries={[
            {
              ...{ key: 'print', icon: I.Print, label: t('preorderNota.print') },
              onPress: () => {
                onClose();
                void reprint(preorder);
              },
            },
            ...(preorder.balance_minor > 0 && !preorder.unavailable_at
              ? [
                  {
                    ...{ key: 'pay', icon: I.Wallet, label: t('preorderPickup.payAhead') },
                    onPress: () => onAsk('pay'),
                  },
                ]
              : []),
            {
              ...{ key: 'date', icon: I.Calendar, label: t('preorderDate.title') },
              onPress: () => onAsk('date'),
            },
            ...(Number(preorder.goods_qty) > 1 && preorder.status !== 'ready' && !preorder.unavailable_at
              ? [
                  {
                    ...{ key: 'split', icon: I.Split, label: t('preorderSplit.title') },
                    onPress: () => onAsk('split'),
                  },
                ]
              : []),
            ...(preorder.unavailable_at
              ? []
              : [
                  {
                    ...{ key: 'unavailable', icon: I.Box, label: t('preorderUnavailable.title') },
                    onPress: () => onAsk('unavailable'),
                  },
                ]),
            ...(preorder.place.forfeit_due
              ? [
                  {
                    ...{ key: 'forfeit', icon: I.Wallet, label: t('preorderForfeit.title'), isDanger: true },
                    onPress: () => onAsk('forfeit'),
                  },
                ]
              : []),
            {
              ...{ key: 'cancel', icon: I.Ban, label: t('preorderCancel.title'), isDanger: true },
              onPress: () => onAsk('cancel'),
            },
          ]}
          onClose={onClose}
        />
      );
  }
}

/** The top bar of the tablet: how much customers still have to fetch. */
export function PreorderBar() {
  const t = useT();
  const theme = useThemeOnly();
  const outlet = useTillOutlet();
  const open = usePreorders(outlet?.id ?? '')?.filter(isOpenGoods).length;
  return (
    <View>
      <Text role="heading" style={styles.title}>
        {t('retail.sidebar.navPreorder')}
      </Text>
      {open !== undefined && (
        <Text style={[styles.count, { color: theme.textSub }]}>
          {t('preorderBoard.openTpl', { n: open })}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 18, lineHeight: 24, fontWeight: '700' },
  count: { fontSize: 13, lineHeight: 17 },
});
