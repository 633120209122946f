/**
 * Builds the path under which a page view is reported, from the till's company, layout and version
 * and the address shown.
 */
interface PageView {
  companyCode: string;
  menuLayout: string;
  /** As the operator reads it: "Restauração". */
  layoutMode: string;
  version: string;
  address: string;
}

/** "ABC/pos_v2/touch/v_4_4_0/pos/sale/finalize/" */
export function pageViewPath({ companyCode, menuLayout, layoutMode, version, address }: PageView): string {
  const pos = menuLayout === 'bottom' ? 'pos_v2' : 'pos';
  const release = `v_${(version || 'x.x.x').replaceAll('.', '_')}`;
  const path = [companyCode, pos, layoutMode.toLowerCase() || 'pos', release].join('/');
  // Drops one leading slash and ensures a closing one: an empty address gives
  // "ABC/pos_v2/touch/v_4_4_0/".
  return `${path}/${address.replace(/^\//, '')}`.replace(/\/?$/, '/');
}
