/** One page of a list that is searched, filtered and sorted by the cloud service. */
export interface ListPage<Row> {
  results: Row[];
  /** How many rows match over all pages. */
  count_total?: number;
}
