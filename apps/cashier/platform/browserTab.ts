/** Something of a browser that can be sent to an address. */
export interface BrowserTab {
  location: { href: string };
  close: () => void;
}
