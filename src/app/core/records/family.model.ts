/**
 * Product groups in two levels: a sub-family can hold no further ones.
 */
export interface SubFamily {
  id: number;
  code?: string;
  description?: string | null;
  background?: string;
  is_disable_touch?: boolean;
}

export interface Family extends SubFamily {
  has_subfamilies?: boolean;
  sub_families?: SubFamily[];
}
