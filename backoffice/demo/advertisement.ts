/**
 * Draws a poster as SVG markup and packs it into one advertisement record whose fileData is that
 * markup in base64. The configuration seed stores the record under its relation, 1. The encoding
 * runs when the module loads, so the drawing can be edited here as plain text.
 */
const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 600" font-family="Georgia, serif" text-anchor="middle">
<rect width="800" height="600" fill="#f6efe2"/>
<circle cx="400" cy="235" r="140" fill="#fff" stroke="#d9c9a8" stroke-width="6"/>
<circle cx="400" cy="235" r="96" fill="#c4572f"/>
<path d="M330 250q35-60 70-10t70-15" fill="none" stroke="#f3d9a0" stroke-width="14" stroke-linecap="round"/>
<path d="M215 130v210M195 130v60q20 30 40 0v-60M585 340V130q-34 50 0 110" fill="none" stroke="#5b4a36" stroke-width="10" stroke-linecap="round"/>
<text x="400" y="455" font-size="58" fill="#3b2f22">Soup of the day</text>
<text x="400" y="520" font-size="32" fill="#7a6548">every weekday from 11 to 3</text>
</svg>`;

/** What the restaurant wants its guests to see while they wait. */
export const lunchPoster = {
  relation: 1,
  fileName: 'soup of the day.svg',
  type: 0,
  fileData: Buffer.from(picture).toString('base64'),
};
