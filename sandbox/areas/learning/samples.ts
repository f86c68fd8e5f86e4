/** Hills under a sun, in colours of their own for each number. */
export function landscape(number: number): Blob {
  // For numbers from 0 up, the sun's x stays between 90 and 309, inside the 400-wide box. Number 4
  // gives hue 402 % 360 = 42 and a sun at 90 + 280 % 220 = 150.
  const hue = (number * 53 + 190) % 360;
  return new Blob(
    [
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 240"><rect width="400" height="240" fill="hsl(${hue} 60% 82%)"/>`,
      `<circle cx="${90 + ((number * 70) % 220)}" cy="75" r="28" fill="#fff6d6"/>`,
      `<path d="M0 190 110 100 200 170 290 115 400 185V240H0Z" fill="hsl(${hue} 35% 55%)"/>`,
      `<path d="M0 215Q120 150 240 200T400 190V240H0Z" fill="hsl(${hue} 40% 35%)"/></svg>`,
    ],
    { type: 'image/svg+xml' },
  );
}

const paragraph = [
  'These rules hold for everybody who works for Golden Teak.',
  'Time in when you arrive, and time out when you leave.',
  'Ask for leave three working days before it begins.',
  'Keep the receipt of everything that you want to claim.',
  'Your reporting officer will gladly answer any question.',
];

/** A PDF of A4 pages. The title is in ASCII, without brackets. */
export function pdf(title: string, pages: number): Blob {
  const places = Array.from({ length: pages }, (_, place) => place);
  // An object's number is its position here plus one, and the references are written by hand, so
  // the first three must keep their places. Two pages give Kids 4 and 6, with their contents in 5
  // and 7.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages} /MediaBox [0 0 595 842] /Kids [${places.map((place) => `${4 + 2 * place} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
    ...places.flatMap((place) => {
      const content = [
        `0.23 0.35 0.6 rg 0 742 595 100 re f BT 1 g /F 28 Tf 50 780 Td (${title}) Tj`,
        `0 g /F 20 Tf 0 -90 Td (Page ${place + 1} of ${pages}) Tj /F 16 Tf 28 TL T*`,
        ...paragraph.map((line) => `(${line}) '`),
        'ET',
      ].join('\n');
      // Length must be in bytes; counting characters works because the text is ASCII.
      return [
        `<< /Type /Page /Parent 2 0 R /Resources << /Font << /F 3 0 R >> >> /Contents ${5 + 2 * place} 0 R >>`,
        `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
      ];
    }),
  ];
  let body = '%PDF-1.4\n';
  let table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`;
  for (const [place, object] of objects.entries()) {
    // The offset is taken before the object is appended, so it points at the object's first byte.
    // A row must be exactly 20 bytes, hence the space before the line break.
    table += `${String(body.length).padStart(10, '0')} 00000 n \n`;
    body += `${place + 1} 0 obj\n${object}\nendobj\n`;
  }
  // The table follows the body directly, so the body's length is where it starts. Size also counts
  // the free entry 0.
  const trailer = `trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${body.length}\n%%EOF\n`;
  return new Blob([body, table, trailer], { type: 'application/pdf' });
}
