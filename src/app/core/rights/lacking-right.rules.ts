/** What somebody reads who may not do it, for `LoadersService.refuse`: "criar Novas Famílias". */
export function lackingRight(deed: string): [title: string, text: string] {
  return [
    `Não tem Permissões para ${deed}!`,
    `O seu nível de acesso não lhe permite ${deed.toLowerCase()}<br><br>` +
      'Por favor contacte o seu administrador para mais informação.',
  ];
}
