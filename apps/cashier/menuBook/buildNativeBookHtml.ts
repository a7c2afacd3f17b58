import type { BookLang } from './bookName';
import { type BookLayout, bookDeskColor, bookStyleOf } from './bookStyles';
import type { MenuBookData } from './bookTypes';
import { RECV_FN } from './messages';
import type { OrderBoot } from './orderBoot';
import type { BookWords } from './page/pageContext';
import { scriptSafeJson } from './scriptSafeJson';

export interface BookHtmlOptions {
  lang: BookLang;
  layout: BookLayout;
  style: string;
  theme?: 'light' | 'dark';
  device?: 'phone' | 'tablet';
  /** Only for the guests of a table. */
  order?: OrderBoot;
}

/** What the page consists of beside its dishes. */
export interface BookParts {
  /** The bundled program of the page. */
  script: string;
  fonts: string;
  words: BookWords;
}

/** Nothing in the program may end the element that holds it. */
const insideScript = (script: string) => script.replace(/<(?=\/script|!--)/gi, '<\\');

const POST = `var send=function(text){try{window.ReactNativeWebView.postMessage(text)}catch(e){}};`;
const HINT = `window.__menuBookHint=function(){book.showHoldHint()};`;
const WHY = `String(e&&e.message||e).slice(0,200)`;

const BROWSE = `${POST}try{
boot.onExit=function(){send('exit')};
var book=MenuBook.mountMenuBook(root,boot.data,boot);${HINT}send('ready');
}catch(e){send('fail:'+${WHY})}`;

const ORDER = `${POST}var post=function(message){send(JSON.stringify(message))};try{
boot.onExit=function(){};boot.order.post=post;
var book=MenuBook.mountMenuBook(root,boot.data,boot);${HINT}
window.${RECV_FN}=function(message){book.receive(message)};
}catch(e){post({t:'fail',why:${WHY}})}`;

/** The whole book as one text: it needs no network, and nothing of the till can be reached from it. */
export function buildNativeBookHtml(
  data: MenuBookData,
  options: BookHtmlOptions,
  { script, fonts, words }: BookParts,
): string {
  const { order, theme = 'light' } = options;
  const style = bookStyleOf(options.style);
  const boot = {
    data,
    lang: options.lang,
    layout: options.layout,
    style,
    theme,
    device: options.device === 'phone' ? 'phone' : 'tablet',
    words,
    ...(order && { order: { ...order, online: order.online !== false } }),
  };
  return `<!doctype html>
<html lang="${options.lang}"><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width,initial-scale=1,maximum-scale=1,user-scalable=no,viewport-fit=cover">
<style>html,body{margin:0;height:100%;overflow:hidden;background:${bookDeskColor(style, theme)}}#root{position:fixed;inset:0}
${fonts}</style></head>
<body><div id="root"></div>
<script>${insideScript(script)};
(function(){var root=document.getElementById('root');var boot=${scriptSafeJson(boot)};
${order ? ORDER : BROWSE}})();</script></body></html>`;
}
