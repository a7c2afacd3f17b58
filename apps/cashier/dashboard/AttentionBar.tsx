/*
 * Keeps one button at the bottom of the page with the number of items, and opens the full
 * AttentionList in a sheet when tapped. The caller's leadTo is wrapped on its way to the list, so
 * that following an item also closes the sheet.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { PrimaryCta } from '../kit/controls/PrimaryCta';
import { I } from '../kit/icons/I';
import { ModalSheet } from '../kit/modal/ModalSheet';
import { AttentionList } from './AttentionList';
import type { AttentionItem, Place } from './attentionItems';

interface AttentionBarProps {
  items: readonly AttentionItem[];
  leadTo: (place: Place) => (() => void) | undefined;
}

/** So high that it covers the end of the page. */
export const ATTENTION_BAR_ROOM = 84;

/** Where there is no room for a pane: how much needs somebody, a tap away from what it is. */
export function AttentionBar({ items, leadTo }: AttentionBarProps) {
  const t = useT();
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  return (
    <>
      <View style={styles.bar}>
        <PrimaryCta
          testID="dasbor-attention-bar"
          label={t('dasbor.attn.countTpl', { count: items.length })}
          iconAfter={I.ChevronU}
          onPress={() => setOpen(true)}
        />
      </View>
      <ModalSheet open={isOpen} onClose={close} title={t('dasbor.attn.title')} width={480}>
        <AttentionList
          items={items}
          leadTo={(place) => {
            // An undefined lead is passed on as it is. Wrapping it regardless would give the list
            // a button that only closes the sheet.
            const lead = leadTo(place);
            return (
              lead &&
              (() => {
                // Closed first, so that the sheet doesn't stay open over the place it leads to.
                close();
                lead();
              })
            );
          }}
        />
      </ModalSheet>
    </>
  );
}

/**
 * Being absolute, the bar takes no room in the layout: the page has to leave ATTENTION_BAR_ROOM
 * free at its end, or its last content lies underneath.
 */
const styles = StyleSheet.create({
  bar: { position: 'absolute', left: 12, right: 12, bottom: 12 },
});
