/*
 * Shows the guests' menu book over the till for as long as openedBook holds a view, and closes it
 * by setting that store to null. The outlet's module state controls two more things: loading the
 * book's parts ahead of time, and closing an open book when the module goes from on to off.
 */
import { moduleState } from '@meradin/domain/outlet/moduleState';
import { useEffect, useRef } from 'react';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';
import { AppModal } from '../kit/modal/AppModal';
import { holdGuestModals, holdGuestToasts } from '../kit/modal/guestScreenHolds';
import { useToast } from '../kit/toast/useToast';
import { allOf } from '../platform/allOf';
import { useStore } from '../platform/createStore';
import { useKeepAwake } from '../platform/keepAwake';
import type { PageFrameHandle } from '../platform/pageFrameProps';
import { BookPage, type MenuBookView, showHoldHint } from './BookPage';
import { loadBookParts } from './bookParts';
import { openedBook } from './openBook';

const PREPARE_MS = 5_000;
const close = () => openedBook.set(null);

/** Covers the till with the book that a guest reads. */
export function MenuBookHost() {
  const view = useStore(openedBook);
  const book = moduleState(useTillOutlet(), 'buku_menu');
  // A guest waits for the book, and nobody for this.
  useEffect(() => {
    if (book !== 'on') return;
    // A failure here can stay silent, because BookPage loads the parts itself and reports its own
    // failure.
    const later = setTimeout(() => loadBookParts().catch(() => undefined), PREPARE_MS);
    return () => clearTimeout(later);
  }, [book]);
  // Switched off on another device while a guest reads. The owner may still try a book that is off.
  const before = useRef(book);
  useEffect(() => {
    if (before.current === 'on' && book === 'off') close();
    // Stored after the comparison, so the next change is judged against this state.
    before.current = book;
  }, [book]);
  return view && <Open view={view} />;
}

/**
 * A component of its own, so that the wake lock and the holds last just as long as the book is
 * open.
 */
function Open({ view }: { view: MenuBookView }) {
  const t = useT();
  const toast = useToast();
  const page = useRef<PageFrameHandle>(null);
  useKeepAwake();
  useEffect(() => {
    const ends = [holdGuestModals(), holdGuestToasts()];
    // Returned as the effect's cleanup, which ends both holds when the book closes.
    return allOf(ends);
  }, []);
  return (
    <AppModal visible guestScreen label={view.data.name} onRequestClose={() => showHoldHint(page.current)}>
      <BookPage
        view={view}
        page={page}
        onMessage={(data) => data === 'exit' && close()}
        onFailure={(error) => {
          console.warn('menu book: it could not open', error);
          close();
          toast.show(t('menuBook.failed'), { tone: 'warn', wrap: true });
        }}
      />
    </AppModal>
  );
}
