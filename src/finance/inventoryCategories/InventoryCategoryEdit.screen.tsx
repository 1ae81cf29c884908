export { InventoryCategoryForm as default } from '@/finance/inventoryCategories/InventoryCategoryForm'
