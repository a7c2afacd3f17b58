import { STYLE_CSS } from './styleCss';

/** Android lets letters grow with the device's text size; distances stay. */
const f = (px: number) => `${px / 16}rem`;

/** The page's look. What differs between the six styles are the values in `styleCss.ts`. */
export const BOOK_CSS = `
*{box-sizing:border-box;margin:0;padding:0;-webkit-tap-highlight-color:transparent}
html{font-size:16px}
button,textarea{font:inherit;color:inherit;background:none;border:0;text-align:inherit}
button{cursor:pointer}
:focus-visible{outline:2px solid var(--ink);outline-offset:2px}
ul{list-style:none}
i{font-style:normal}
.icon{fill:none;stroke:currentColor;stroke-width:1.6;stroke-linecap:round;stroke-linejoin:round;flex:none;display:block}
.grow{flex:1;min-width:0}
.soft,small{color:var(--soft)}
#root{display:flex;font:400 ${f(15)}/${f(20)} var(--plain);color:var(--ink);background:var(--desk);
  overflow:hidden;user-select:none;-webkit-user-select:none;
  -webkit-font-smoothing:antialiased;justify-content:center}

.leaf{position:relative;flex:1;min-width:0;display:flex;flex-direction:column;background:var(--leaf);box-shadow:var(--leaf-shadow)}
[data-kind=browse] .leaf{max-width:1180px}
.top{flex:none;min-height:72px;display:flex;align-items:center;gap:12px;padding:8px 32px 0 40px}
.shop{position:relative;font:var(--title-weight) ${f(30)}/${f(40)} var(--display);letter-spacing:-.01em;padding:4px 0;touch-action:none;
  white-space:nowrap;overflow:hidden;text-overflow:ellipsis;min-width:0}
.shop::after{content:"";position:absolute;left:0;bottom:2px;height:2px;width:100%;background:var(--act);transform:scaleX(0);transform-origin:0 0}
.shop[data-held]::after{transform:none;transition:transform 1.5s linear}
.langs{display:flex;flex:none}
.langs button{height:44px;padding:0 10px;font-size:${f(14)};color:var(--soft)}
.langs [aria-pressed=true]{color:var(--ink);font-weight:600}
.call{flex:none;height:44px;border-radius:22px;padding:0 18px 0 14px;display:flex;align-items:center;gap:8px;font-weight:600;font-size:${f(14)};
  box-shadow:inset 0 0 0 1.5px var(--ink)}
.index{flex:none;position:relative;display:flex;gap:32px;padding:0 40px;border-bottom:1px solid var(--rule);overflow-x:auto;scrollbar-width:none}
.index::-webkit-scrollbar{display:none}
.index button{flex:none;position:relative;height:48px;font:var(--name-weight) ${f(18)}/${f(24)} var(--display);color:var(--soft)}
.index [aria-current]{color:var(--ink)}
.index [aria-current]::after{content:"";position:absolute;left:0;right:0;bottom:0;height:2px;background:var(--ink)}

.pages{position:relative;flex:1;min-height:0;overflow-y:auto;overscroll-behavior:contain;padding:0 32px 40px 40px;scrollbar-width:none}
.pages::-webkit-scrollbar{display:none}
.sec{font:var(--sec-font) ${f(30)}/${f(36)} var(--display);margin:22px 0 14px;text-align:var(--sec-align);color:var(--sec-ink)}
.plates,.texts{content-visibility:auto;contain-intrinsic-size:auto 480px}
section>:last-child{margin-bottom:12px}.plates+.texts{margin-top:12px}
.plates{display:grid;grid-template-columns:repeat(auto-fill,minmax(var(--plate,188px),1fr));gap:16px;align-items:start}
.plates+.plates{margin-top:16px}.texts+.texts{margin-top:0}
[data-kind=browse]{--plate:236px}
[data-layout=photo]{--plate:252px}
.plate{display:grid;grid-template:"pic" auto "about" auto/minmax(0,1fr);width:100%}
.plate .ph{grid-area:pic}.plate .about{grid-area:about}
.plate .plus{grid-area:pic;place-self:end;margin:8px;z-index:1}
.ph{position:relative;display:block;aspect-ratio:1.16;border-radius:var(--photo-r);overflow:hidden;background:var(--ground)}
[data-layout=photo] .ph{aspect-ratio:4/3}
.ph img{position:absolute;inset:0;width:100%;height:100%;object-fit:cover}
.cut{background:linear-gradient(150deg,var(--a),var(--b))}
[data-theme=dark] .cut{background:var(--ground)}
.cut img{inset:-6%;width:112%;height:112%;object-fit:contain}
.bare{display:flex;align-items:center;justify-content:center;background:var(--ground)}
.bare i{font:var(--sec-font) ${f(56)}/1 var(--display);color:var(--soft);opacity:.55}
.plus{flex:none;width:44px;height:44px;border-radius:22px;display:flex;align-items:center;justify-content:center;background:var(--slip);
  box-shadow:0 1px 4px rgba(40,25,15,.18)}
.plus.n{background:var(--act);color:var(--on);font:600 ${f(18)}/1 var(--plain)}
.about{display:block;padding-top:10px}
.about b,.lead b{font:var(--name-weight) ${f(18)}/${f(23)} var(--display);overflow-wrap:anywhere}
b[lang=zh]{font-family:var(--chinese)}
:lang(zh) .sec,:lang(zh) .say,:lang(zh) .empty{font-style:normal}
.about b{display:block}
.price{display:block;font-size:${f(15)};line-height:${f(20)};color:var(--soft);margin-top:2px}
.mark{display:block;font-style:normal;font-size:${f(12.5)};line-height:${f(16)};color:var(--act);margin-top:3px}
.mark.via{color:var(--soft)}
.gone .ph{opacity:.5}.gone b{color:var(--soft)}.gone .plus{display:none}
.texts{display:grid;grid-template-columns:1fr 1fr;column-gap:40px}
.text{min-height:48px;display:flex;align-items:center;flex-wrap:wrap;width:100%}
.lead{flex:1 1 1px;min-width:0;padding:10px 0;display:flex;align-items:baseline}
.lead .price{font-size:${f(16)};color:var(--ink);margin:0;white-space:nowrap}
.gone .lead .price{color:var(--soft)}
.dots{flex:1;border-bottom:1.5px dotted var(--dots);margin:0 10px;min-width:16px}
.text .plus{background:none;box-shadow:none;margin-right:-12px}
.text .plus.n{background:var(--act);width:28px;height:28px;margin:0 0 0 4px;font-size:${f(15)}}
.text .mark{order:1;flex-basis:100%;margin:-6px 0 8px}
[data-kind=browse] .text{pointer-events:none}
.tax{padding-top:20px;font-size:${f(13.5)};color:var(--soft)}

.desk{flex:none;width:400px;display:flex;flex-direction:column;justify-content:space-between;padding:0 20px 20px;min-height:0}
.slip{min-height:0;display:flex;flex-direction:column;background:var(--slip);padding:20px 20px 18px;box-shadow:var(--slip-shadow);
  border-radius:0 0 var(--slip-r) var(--slip-r);margin-bottom:16px}
.sliphead{flex:none;display:flex;justify-content:space-between;align-items:center;padding-bottom:12px;border-bottom:1.5px dashed var(--dots)}
.sliphead h2,.card h2{font:var(--title-weight) ${f(26)}/${f(34)} var(--display)}
.sliphead .x{display:none}
.before{height:44px;margin-right:-4px;display:flex;align-items:center;gap:4px;font-size:${f(14)};color:var(--soft)}
.want{min-height:0;overflow-y:auto;overscroll-behavior:contain;scrollbar-width:none;margin:4px 0 0}
.want li{display:flex;align-items:center;gap:12px;min-height:68px;padding:6px 0;border-bottom:1px solid var(--rule)}
.want li:last-child{border:0}
.want .empty{color:var(--soft);font:var(--say-font) ${f(17)}/${f(24)} var(--display);padding:20px 0 8px}
.qty{flex:none;display:flex;align-items:center;margin-left:-14px}
.qty button{width:44px;height:44px;display:flex;align-items:center;justify-content:center;color:var(--soft)}
.qty b{min-width:16px;text-align:center;font-weight:600;font-size:${f(17)}}
.what{flex:1;min-width:0;padding:4px 0}
.what b{display:block;font:var(--name-weight) ${f(17)}/${f(21)} var(--display);overflow-wrap:anywhere}
.what small{display:block;font-size:${f(13.5)};line-height:${f(18)}}
.what .out,.refusal{color:var(--act)}
.sum{font-size:${f(16)};font-variant-numeric:tabular-nums}
.say{width:100%;min-height:48px;display:flex;align-items:center;gap:10px;color:var(--soft);font:var(--say-font) ${f(16)}/${f(21)} var(--display);overflow-wrap:anywhere}
.refusal{padding:8px 0;font-size:${f(14.5)};font-weight:600}
.total{display:flex;justify-content:space-between;align-items:baseline;gap:12px;padding-top:12px;border-top:1.5px dashed var(--dots)}
.total small{font-size:${f(14)}}
.total b{font:var(--title-weight) ${f(30)}/${f(38)} var(--display)}
.main{flex:none;min-height:56px;border-radius:var(--button-r);background:var(--act);color:var(--on);width:100%;padding:8px 20px;text-align:center;font-weight:600;font-size:${f(17)}}
.main.order{min-height:64px;font-size:${f(19)}}
.main[disabled]{opacity:.45}.main[hidden]{display:none}
.bar,.slipveil{display:none}

.said{position:absolute;left:50%;bottom:28px;z-index:9;max-width:min(560px,calc(100% - 32px));width:max-content;padding:14px 22px;border-radius:28px;
  background:var(--ink);color:var(--leaf-solid);font-weight:600;text-align:center;opacity:0;visibility:hidden;transform:translate(-50%,12px);transition:all .2s}
.said[data-on]{opacity:1;visibility:visible;transform:translate(-50%,0)}
.veil,.leaving{position:absolute;inset:0;z-index:5;display:flex;align-items:center;justify-content:center;background:var(--veil);animation:come .16s}
.leaving{z-index:10;background:var(--desk);font:var(--title-weight) ${f(26)}/${f(34)} var(--display)}
@keyframes come{from{opacity:0}}
.card{position:relative;width:min(520px,100%);max-height:calc(100% - 32px);display:flex;flex-direction:column;background:var(--slip);border-radius:var(--card-r);padding:24px;outline:none;
  box-shadow:0 24px 64px rgba(30,20,10,.3);animation:rise .2s}
@keyframes rise{from{transform:translateY(24px)}}
.x{width:44px;height:44px;display:flex;align-items:center;justify-content:center;color:var(--soft)}
.card>.x{position:absolute;right:12px;top:18px}
.card>h2{padding-right:44px}
.photo{width:min(640px,100%)}
.photo .ph{aspect-ratio:4/3;margin-bottom:16px;min-height:0}
.photo .x{top:32px;right:32px;border-radius:22px;background:var(--slip)}
.photo .soft{font-size:${f(18)};line-height:${f(26)}}
.dishhead{flex:none;display:flex;align-items:center;gap:16px;padding-bottom:16px}
.dishhead .ph{flex:none;width:88px;aspect-ratio:1}
.dishhead h2{flex:1;min-width:0;overflow-wrap:anywhere}
.dishhead .x{margin:0 -12px 0 0;align-self:flex-start}
.choices{min-height:0;overflow-y:auto;overscroll-behavior:contain;border-top:1px solid var(--rule);scrollbar-width:none}
fieldset{border:0;padding:16px 0 8px}
legend{float:left;width:100%;display:flex;justify-content:space-between;align-items:baseline;font:var(--name-weight) ${f(19)}/${f(24)} var(--display);padding-bottom:4px}
legend small{font:400 ${f(13.5)}/${f(18)} var(--plain)}
.choice{clear:both;width:100%;min-height:48px;display:flex;align-items:center;gap:12px;font-size:${f(16)}}
.choice[disabled]{opacity:.5}
.box{flex:none;width:24px;height:24px;border-radius:7px;display:flex;align-items:center;justify-content:center;box-shadow:inset 0 0 0 1.5px var(--dots)}
[role=radio] .box{border-radius:12px}
[aria-checked=true] .box{background:var(--ink);color:var(--leaf-solid);box-shadow:none}
.foot{flex:none;display:flex;align-items:center;gap:16px;padding-top:16px;border-top:1px solid var(--rule)}
.foot .qty{margin-left:-10px}.foot .main{flex:1;width:auto;min-width:0}
.note textarea{width:100%;margin:14px 0 16px;padding:14px 16px;border-radius:14px;background:var(--leaf-solid);box-shadow:inset 0 0 0 1px var(--dots);font-size:${f(17)};line-height:${f(24)};resize:none;user-select:text;-webkit-user-select:text}
.bill .times{min-width:24px;font-weight:600;font-size:${f(17)}}
.bill .want{margin:8px 0 12px}
.bill .want li{min-height:52px}
.bill .total{margin-bottom:16px}
.bill .soft{margin:-8px 0 16px}
.done{width:100%;height:100%;max-height:none;border-radius:0;align-items:center;justify-content:center;text-align:center;background:var(--leaf-solid);gap:12px}
.done .tick{width:96px;height:96px;border-radius:48px;background:var(--act);color:var(--on);display:flex;align-items:center;justify-content:center;animation:pop .4s cubic-bezier(.2,1.6,.4,1)}
@keyframes pop{from{transform:scale(.4)}}
.done h2{font-size:${f(36)};line-height:${f(44)};padding:8px 0 0}
.done .soft{font-size:${f(17)};line-height:${f(24)}}
.done ul{max-height:34%;overflow-y:auto;font:var(--name-weight) ${f(20)}/${f(32)} var(--display)}
.done li i{font:600 ${f(17)}/1 var(--plain);margin-right:8px}
.done .main{max-width:320px;margin-top:12px}
[data-still] *{animation:none!important;transition:none!important}

@media (max-width:1100px){
  .top{padding:8px 24px 0 32px}.index{padding:0 32px}.pages{padding:0 24px 40px 32px}
  .desk{width:364px}.texts{grid-template-columns:1fr}.want li{gap:8px}.qty{margin-right:-8px}
}
@media (max-width:899px){
  [data-kind=order] .pages{padding-bottom:0}
  [data-kind=order] .pages::after{content:"";position:sticky;bottom:0;display:block;height:120px;margin:0 -20px;pointer-events:none;
    background:linear-gradient(transparent,var(--leaf-solid) 60%)}
  .desk{position:absolute;z-index:4;left:0;right:0;bottom:0;width:auto;max-height:90%;padding:0 20px 20px;background:var(--slip);
    border-radius:24px 24px 0 0;transform:translateY(100%);visibility:hidden;transition:transform .22s,visibility .22s}
  [data-slip] .desk{transform:none;visibility:visible}
  .slip{background:none;box-shadow:none;padding:16px 0 0}
  .sliphead .x{display:flex;margin-right:-12px}
  .before{margin-left:auto}
  .slipveil{position:absolute;inset:0;z-index:3;background:var(--veil)}
  [data-slip] .slipveil{display:block}
  .bar:not([hidden]){position:absolute;z-index:2;left:16px;right:16px;bottom:20px;min-height:64px;max-width:560px;margin:auto;display:flex;align-items:center;gap:12px;
    border-radius:var(--button-r);background:var(--act);color:var(--on);padding:8px 24px;font-weight:600;font-size:${f(18)};box-shadow:0 8px 24px rgba(60,30,15,.3)}
  .bar small{display:block;color:inherit;font-weight:400;font-size:${f(14)};line-height:${f(17)}}
  .said{bottom:100px}
}
@media (max-width:599px){
  .top{min-height:60px;padding:0 8px 0 20px;gap:0}
  .shop{font-size:${f(24)};line-height:${f(30)}}
  .langs button{width:44px;padding:0;text-align:center}
  [data-device=phone] .langs [aria-pressed=false]{display:none}
  .call{width:44px;padding:0;justify-content:center;box-shadow:none}.call span{display:none}
  .index{padding:0 20px;gap:24px}.pages{padding:0 20px 40px}
  .sec{font-size:${f(27)};line-height:${f(34)};margin:18px 0 4px}
  [data-layout=mix] .plates{display:block}
  [data-layout=mix] .plate{grid-template:"pic about plus" auto/96px 1fr auto;align-items:center;gap:14px;min-height:112px;border-bottom:1px solid var(--rule)}
  [data-layout=mix] .plate .ph{height:96px;aspect-ratio:1}
  [data-layout=mix] .about{padding:8px 0}
  [data-layout=mix] .about b{font-size:${f(19)}}
  [data-layout=mix] .plate .plus{grid-area:plus;margin:0;place-self:center;width:48px;height:48px;border-radius:24px;background:none;box-shadow:inset 0 0 0 1.5px var(--ink)}
  [data-layout=mix] .plate .plus.n{background:var(--act);box-shadow:none}
  [data-layout=photo]{--plate:150px}
  .veil{align-items:flex-end}
  .card{border-radius:24px 24px 0 0;padding:20px 20px 20px;max-height:92%}
  .note{align-self:flex-start;border-radius:0 0 24px 24px}
  .done{border-radius:0;max-height:none}.done h2{font-size:${f(30)};line-height:${f(38)}}
}
${STYLE_CSS}`;
