/** A page with lines of text, as small as such a file can be. */
export function pdf(lines: readonly string[]): Buffer {
  // Parentheses enclose a PDF string, so a bracket or backslash in the text needs a backslash
  // before it.
  const escaped = lines.map((line) => `(${line.replace(/[\\()]/g, '\\$&')}) Tj T*`);
  const text = `BT /F 12 Tf 16 TL 72 720 Td ${escaped.join(' ')} ET`;
  // References go by position: "4 0 R" means the fourth entry.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 612 792] /Contents 4 0 R /Resources << /Font << /F 5 0 R >> >> >>',
    `<< /Length ${Buffer.byteLength(text, 'latin1')} >> stream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding >>',
  ];
  let file = '%PDF-1.4\n';
  const starts = objects.map((object, index) => {
    // Latin1 writes one byte per character, so this length is the byte offset that the table
    // needs.
    const start = file.length;
    file += `${index + 1} 0 obj ${object} endobj\n`;
    // A table entry must be exactly 20 bytes, hence the space before the line break.
    return `${String(start).padStart(10, '0')} 00000 n \n`;
  });
  const table = file.length;
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${starts.join('')}`;
  file += `trailer << /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${table}\n%%EOF\n`;
  return Buffer.from(file, 'latin1');
}
