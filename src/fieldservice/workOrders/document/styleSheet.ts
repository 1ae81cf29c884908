/**
 * Builds the CSS for a work order page from two values, which go into the text exactly as given,
 * so they must already be fit to stand in a style sheet. `primary` has to be a six-digit hex
 * colour, because two alpha digits are glued to it for the rings around a selected block:
 * `#1a2b3c` gives `#1a2b3c44` and `#1a2b3c22`, while `red` or `#abc` would give no valid colour
 * and lose the shadow. `.module-header` and `.equip-table th` set white text without a background,
 * which the markup has to bring along, and `print-color-adjust:exact` asks the browser to keep
 * such backgrounds on paper.
 */
export const styleSheet = (primary: string, padding: string): string => `
*{box-sizing:border-box;margin:0;padding:0}
body{font-family:-apple-system,'Segoe UI',Arial,Helvetica,sans-serif;background:#fff;color:#333;font-size:13px;line-height:1.5;padding:${padding};-webkit-print-color-adjust:exact;print-color-adjust:exact}
table{border-collapse:collapse;width:100%}
td{vertical-align:middle;overflow-wrap:break-word}
.data-value{overflow-wrap:anywhere}
.bloque-wrapper{margin-bottom:14px;border-radius:3px}
.fila-grid{display:flex;gap:8px;margin-bottom:14px}
.fila-grid>.bloque-wrapper{margin-bottom:0;overflow:hidden}
.bloque-selected,.fila-grid>.bloque-selected{box-shadow:0 0 0 2px ${primary}44,0 0 0 4px ${primary}22;border-radius:4px}
.module-header{color:#fff;font-weight:700;text-transform:uppercase;font-size:11px;letter-spacing:.06em;padding:8px 14px}
.module-body{padding:12px 14px;border:1px solid #e5e7eb;border-top:0}
.data-label{font-size:9px;color:#6b7280;text-transform:uppercase;font-weight:600}
.data-value{font-size:13px;font-weight:500;color:#111827}
.grid-cell{vertical-align:top;padding:6px 8px 6px 0;border-bottom:1px solid #f3f4f6}
.equip-table th{color:#fff;font-weight:700;text-transform:uppercase;font-size:10px;text-align:left;padding:7px 10px}
.equip-table td{font-size:12px;padding:7px 10px;border-bottom:1px solid #e5e7eb}
.equip-table tbody tr:nth-child(even){background:#f9fafb}
.hint{color:#9ca3af;font-style:italic}
.doc-title{font-size:16px;font-weight:800;text-transform:uppercase;letter-spacing:.06em}
.doc-company{font-size:11px;color:#6b7280}
.no-logo{width:120px;height:40px;border:1px dashed #9ca3af;color:#9ca3af;display:flex;align-items:center;justify-content:center}
.no-photo{width:64px;height:64px;border-radius:50%;background:#e5e7eb;flex:none;display:flex;align-items:center;justify-content:center;font-size:28px}
.signature{flex:1 1 0;display:flex;flex-direction:column;align-items:center;min-width:0}
.signature-box{border:1px dashed #9ca3af;color:#9ca3af;display:flex;align-items:flex-end;justify-content:center;max-width:100%}
.signature-label{font-size:10px;text-transform:uppercase;margin-top:6px}
.signature-line{border-top:1px solid #6b7280;margin-top:4px;max-width:100%}
.photo{background:#e5e7eb;color:#9ca3af;display:flex;align-items:center;justify-content:center;font-size:24px;max-width:100%;margin:0 auto}
`
