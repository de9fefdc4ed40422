import logo from '../../../public/images/logo.svg';

const page = `<!doctype html><html lang="en"><meta charset="utf-8"><title>Vornex POS</title>
<style>
html{height:100%;background:#5072d9}
body{height:100%;margin:0;display:grid;place-items:center}
svg{width:350px;height:350px;animation:pulse 1.6s ease-in-out infinite}
@keyframes pulse{50%{opacity:.55;transform:scale(.94)}}
</style>${logo}</html>`;

/** Carried in the address, so that it stands before anything else has been read. */
export const splashAddress = (): string => `data:text/html;charset=utf-8,${encodeURIComponent(page)}`;
